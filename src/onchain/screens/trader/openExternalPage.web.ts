/** Browsers need a separate window, as the app can't read the URL of an embedded page. */
export { openAuthPage as openExternalPage } from '@/account/views/openAuthPage';
