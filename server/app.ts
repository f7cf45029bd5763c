// The stand-in for the cloud services: what a call, a page or a picture is answered with.
import './core/clock';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import './account';
import './archive';
import './catalogue';
import './counter';
import './goods';
import './home';
import './members';
import './messages';
import './orders';
import './places';
import './printing';
import './production';
import './purchasing';
import './puzzle';
import './receiving';
import './refunds';
import './reports';
import './requisitions';
import './returns';
import './settings';
import './stocktake';
import './suppliers';
import './transfers';
import { answer, changeWeather } from './core/answer';
import { spreadNews } from './core/sockets';
import { drawGoods } from './goodsPictures';
import { pictureOf } from './uploads';

/** `folder` holds the web build. */
export function appOf(folder: string): Hono {
  const app = new Hono();
  app.all('/api/*', answer);
  app.post('/weather', changeWeather);
  app.post('/orderNews', spreadNews);
  app.get('/pictures/:id', pictureOf);
  app.get('/goods/:id', drawGoods);
  app.use('*', serveStatic({ root: folder }));
  app.get('*', serveStatic({ root: folder, path: 'index.html' })); // every screen's address
  return app;
}
