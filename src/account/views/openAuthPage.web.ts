import { $st } from '@/base/texts/translate';

/**
 * Opens a provider's page in a new window. After the sign-in, the provider redirects to `redirectUrl`. That page sends its own
 * address as a message, which is the result. Other windows and sites are ignored. Undefined if the user closes the window.
 */
export const openAuthPage = (url: string, redirectUrl: string): Promise<string | undefined> =>
  new Promise((resolve, reject) => {
    const popup = window.open(url, '_blank', 'popup,width=480,height=680');
    if (!popup) {
      reject($st('third_sign_window_blocked'));
      return;
    }
    const { origin } = new URL(redirectUrl);
    const finish = (address?: string) => {
      clearInterval(closeTimer);
      window.removeEventListener('message', handleMessage);
      popup.close();
      resolve(address);
    };
    const handleMessage = (event: MessageEvent<unknown>) => {
      if (event.source === popup && event.origin === origin && typeof event.data === 'string')
        finish(event.data);
    };
    const closeTimer = setInterval(() => {
      if (popup.closed) finish();
    }, 500);
    window.addEventListener('message', handleMessage);
  });
