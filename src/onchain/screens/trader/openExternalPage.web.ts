/**
 * Opens the page on which the user grants access to their account at a social network. Browsers need a separate window, as the
 * app can't read the URL of an embedded page.
 */
export { openAuthPage as openExternalPage } from '@/account/views/openAuthPage';
