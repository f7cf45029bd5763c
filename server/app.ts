// The stand-in for the cloud services: what a call, a page or a picture is answered with.
import './core/clock';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import './account';
import './branches';
import './brands';
import './catalogue';
import './channels';
import './cloudPrinters';
import './checkouts';
import './counter';
import './couponFigures';
import './coupons';
import './customers';
import './deliveries';
import './evaluations';
import './exceptions';
import './goods';
import './groupBuying';
import './groupSolitaire';
import './home';
import './internalApplications';
import './inventory';
import './itemCategories';
import './items';
import './labels';
import './losses';
import './marketing';
import './memberRecords';
import './members';
import './messages';
import './orderLists';
import './orders';
import './paybacks';
import './payLogs';
import './places';
import './printing';
import './production';
import './productFiling';
import './products';
import './productTypes';
import './productionTasks';
import './properties';
import './purchasing';
import './puzzle';
import './queueCalling';
import './receiving';
import './refunds';
import './reminders';
import './reportGoods';
import './reports';
import './reportTransfers';
import './reportDeposits';
import './reportShifts';
import './reportDaily';
import './reportCustomers';
import './requisitions';
import './reportTables';
import './reservations';
import './returns';
import './settings';
import './stocktake';
import './suppliers';
import './tables';
import './supplySettings';
import './transferIn';
import './templates';
import './tills';
import './transfers';
import { answer, changeWeather, tellMade } from './core/answer';
import { spreadNews } from './core/sockets';
import { drawGoods } from './goodsPictures';
import { privacy } from './privacy';
import { pictureOf } from './uploads';

/** Built files whose name changes with their content. */
const HASHED = /[-.][0-9a-f]{32}\.\w+$/;

/** `folder` holds the web build. */
export function appOf(folder: string): Hono {
  const app = new Hono();
  app.all('/api/*', answer);
  app.post('/weather', changeWeather);
  app.get('/made', tellMade);
  app.get('/privacy', (c) => c.html(privacy));
  app.post('/orderNews', spreadNews);
  app.get('/pictures/:id', pictureOf);
  app.get('/goods/:id', drawGoods);
  app.get('*', async (c, next) => {
    await next();
    if (c.res.ok) c.header('Cache-Control', HASHED.test(c.req.path) ? 'max-age=31536000, immutable' : 'no-cache');
  });
  app.get('*', serveStatic({ root: folder }));
  // A file of another build is gone; all else is a screen's address.
  app.get('*', async (c, next) => (HASHED.test(c.req.path) ? c.notFound() : next()));
  app.get('*', serveStatic({ root: folder, path: 'index.html' }));
  return app;
}
