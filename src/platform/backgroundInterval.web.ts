/** Browsers let the timers of a hidden tab sleep, but not those of a worker. */
export function setBackgroundInterval(ms: number, tick: () => void, _notice: string): () => void {
  const startTimer = () => {
    const timer = setInterval(tick, ms);
    return () => clearInterval(timer);
  };
  const code = URL.createObjectURL(new Blob([`setInterval(() => postMessage(0), ${ms})`], { type: 'text/javascript' }));
  try {
    const worker = new Worker(code);
    let stop = () => worker.terminate();
    worker.addEventListener('message', tick);
    worker.addEventListener('error', () => void (stop = startTimer()), { once: true }); // where a site forbids them
    return () => stop();
  } catch {
    return startTimer();
  } finally {
    setTimeout(() => URL.revokeObjectURL(code), ms);
  }
}
export const withScreenOn = <T>(work: () => Promise<T>): Promise<T> => work();
/** Browsers let pages go on. */
export const stayAlive = <T>(_notice: string, work: () => Promise<T>): Promise<T> => work();
