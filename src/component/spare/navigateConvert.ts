// Spare: no link uses this format at present.

import { navigate, navigateTo } from '@/base/route/navigation';
import { getPageFromMap, readDottedRoute } from '@/base/spare/routes';
import { Commons } from '@/component/link/Commons';

const urlOf = (params: object | undefined) =>
  params && 'url' in params && typeof params.url === 'string' ? params.url : undefined;

/**
 * Opens a page by a route in text form, such as "main.TRADE". "link" opens a URL in the browser, and "webview" opens it in the
 * app.
 */
export const navigateConvert = async (route: string, params?: object) => {
  const [name, nested] = getPageFromMap(...readDottedRoute(route, params));
  const url = urlOf(nested);
  if (name === 'link') {
    if (url) Commons.openURL(url);
  } else if (name === 'webview') {
    if (url) navigate('webview', { ...nested, url });
  } else navigateTo(name, nested);
};
