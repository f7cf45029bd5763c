/** Browsers send no headers of ours with a WebSocket, and a token has no place in an address. */
export const headedSocket = (_address: string, _headers: object): WebSocket | undefined => undefined;
