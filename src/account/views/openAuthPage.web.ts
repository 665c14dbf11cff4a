import { $st } from '@/base/texts/translate';

/**
 * Opens a provider's page in a window of its own, and gives the address with which it comes back: the page `returnsTo`
 * tells it. Only that window on that page's own site is heard. Gives nothing when the user closes the window.
 */
export const openAuthPage = (url: string, returnsTo: string): Promise<string | undefined> =>
  new Promise((resolve, reject) => {
    const opened = window.open(url, '_blank', 'popup,width=480,height=680');
    if (!opened) {
      reject($st('third_sign_window_blocked'));
      return;
    }
    const { origin } = new URL(returnsTo);
    const end = (address?: string) => {
      clearInterval(watching);
      window.removeEventListener('message', hear);
      opened.close();
      resolve(address);
    };
    const hear = (event: MessageEvent<unknown>) => {
      if (event.source === opened && event.origin === origin && typeof event.data === 'string')
        end(event.data);
    };
    const watching = setInterval(() => {
      if (opened.closed) end();
    }, 500);
    window.addEventListener('message', hear);
  });
