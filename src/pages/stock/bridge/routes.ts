// What stores of the partner system order, send and apply for.
import './applications/routes';
import './arrivals/routes';
import './requisitions/routes';
import './transfers/routes';
