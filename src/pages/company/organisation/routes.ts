// Staff accounts, stores and the tables of stores.
import './staff/routes';
import './dining-tables/routes';
import './stores/routes';
