/** The platform's socket, which on phones also says which app it belongs to. */
export const socketFor = (userAgent: string | undefined) => {
  if (!userAgent?.trim()) return WebSocket;
  return class extends WebSocket {
    constructor(url: string, protocols?: string | string[]) {
      // @ts-expect-error Phones take a third argument, of which the browsers' types know nothing.
      super(url, protocols, { headers: { 'User-Agent': userAgent } });
    }
  };
};
