type Headers = Readonly<Record<string, string>>;
type Connect = new (address: string, protocols?: string[], options?: { headers: Headers }) => WebSocket;
/** A WebSocket to a server that reads the caller's token from the headers. */
export const headedSocket = (address: string, headers: Headers): WebSocket | undefined =>
  new (WebSocket as unknown as Connect)(address, undefined, { headers });
