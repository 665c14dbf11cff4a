/**
 * Does nothing on phones, whose screen readers announce new pages themselves. In browsers, it sets the window's title and, unless
 * the app is starting (`_isOpened` is false), focuses the new page's heading.
 */
export const setPageTitle = (_app: string, _isOpened?: boolean) => {};
