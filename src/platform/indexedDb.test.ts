test('after the browser has closed its storage, and had no room for a new connection, values are kept again', async () => {
  const full = new DOMException('', 'QuotaExceededError');
  /** What becomes of each connection. */
  const outcomes = ['is closed during a write', 'is refused', 'works'];
  const open = () => {
    const outcome = outcomes.shift();
    const connection = Object.assign(new EventTarget(), {
      close: () => undefined,
      transaction: () => ({
        objectStore: () => ({ put: () => ({ readyState: 'done' }) }),
        oncomplete: () => undefined,
        commit() {
          setTimeout(() => (outcome === 'works' ? this.oncomplete() : connection.dispatchEvent(new Event('close'))));
        },
      }),
    });
    const request = { result: connection, error: full, onsuccess: () => undefined, onerror: () => undefined };
    setTimeout(() => (outcome === 'is refused' ? request.onerror() : request.onsuccess()));
    return request;
  };
  Object.assign(globalThis, { indexedDB: { open } });
  const { writeValue } = jest.requireActual<typeof import('./indexedDb')>('./indexedDb');
  await expect(writeValue('draft', 1)).rejects.toBe(full);
  await expect(writeValue('draft', 2)).resolves.toBeUndefined();
});
