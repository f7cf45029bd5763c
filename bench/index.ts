// Speed figures of the built app, each beside its yardstick. npm run bench; nothing else should run meanwhile.
import { type ChildProcess, spawn } from 'node:child_process';
import { chromium } from '@playwright/test';
import { data } from './data';
import { documents } from './documents';
import { rows } from './rows';
import { start } from './start';
import type { Bench } from './types';

const all: Readonly<Record<string, Bench>> = { start, rows, data, documents };
const [only] = process.argv.slice(2);
const benches = Object.entries(all).flatMap(([name, bench]) => (!only || only === name ? [bench] : []));
const port = Number(process.env.BENCH_PORT ?? 8098);
const origin = `http://127.0.0.1:${port}`;

async function reached(server: ChildProcess): Promise<void> {
  for (let tries = 0; tries < 100; tries++) {
    if (server.exitCode !== null) throw new Error(`The server ended: is port ${port} taken?`);
    if (await fetch(origin).catch(() => undefined)) return;
    await new Promise((next) => setTimeout(next, 100));
  }
  throw new Error('The server does not answer');
}
async function main(): Promise<number> {
  process.env.E2E_URL = origin;
  const server = spawn('npx', ['tsx', 'server/index.ts', String(port), 'dist'], { detached: true });
  try {
    await reached(server);
    const browser = await chromium.launch({
      executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
      args: ['--disable-gpu'],
    });
    let missed = 0;
    for (const bench of benches) {
      const page = await browser.newPage({ baseURL: origin, viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
      await page.addInitScript('globalThis.__name = (named) => named'); // the compiler names functions with it
      for (const { name, value, limit, unit } of await bench({ page, origin })) {
        const good = value <= limit;
        if (!good) missed++;
        const most = Number.isFinite(limit) ? ` (at most ${limit.toFixed(1)})` : '';
        console.log(`${good ? 'ok  ' : 'MISS'} ${name}: ${value.toFixed(1)} ${unit}${most}`);
      }
      await page.close();
    }
    await browser.close();
    return missed;
  } finally {
    if (server.pid && server.exitCode === null) process.kill(-server.pid);
  }
}
main().then(
  (missed) => process.exit(missed ? 1 : 0),
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
