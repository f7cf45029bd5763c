// Staff accounts, stores and the tables of stores.
import './staff/routes';
import './stations/routes';
import './stores/routes';
