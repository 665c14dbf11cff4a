/** Returns the WebSocket class. On phones, it sends the "User-Agent" header. */
export const socketFor = (userAgent: string | undefined) => {
  if (!userAgent?.trim()) return WebSocket;
  return class extends WebSocket {
    constructor(url: string, protocols?: string | string[]) {
      // @ts-expect-error React Native accepts a third argument, which the types of browsers lack.
      super(url, protocols, { headers: { 'User-Agent': userAgent } });
    }
  };
};
