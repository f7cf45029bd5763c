type Headers = Readonly<Record<string, string>>;
type Connect = new (address: string, protocols?: string[], options?: { headers: Headers }) => WebSocket;
/** A line to a server that wants to know who calls. */
export const headedSocket = (address: string, headers: Headers): WebSocket | undefined =>
  new (WebSocket as unknown as Connect)(address, undefined, { headers });
