import { navigate, navigateTo } from '@/base/route/navigation';
import { getPageFromMap, readDottedRoute } from '@/base/spare/routes';
import { Commons } from '@/component/link/Commons';

// Spare: no link is written like this today.

const urlOf = (params: object | undefined) =>
  params && 'url' in params && typeof params.url === 'string' ? params.url : undefined;

/** Opens a page by a route written as text, such as "main.TRADE"; "link" opens an address outside, "webview" inside. */
export const navigateConvert = async (route: string, params?: object) => {
  const [name, nested] = getPageFromMap(...readDottedRoute(route, params));
  const url = urlOf(nested);
  if (name === 'link') {
    if (url) Commons.openURL(url);
  } else if (name === 'webview') {
    if (url) navigate('webview', { ...nested, url });
  } else navigateTo(name, nested);
};
