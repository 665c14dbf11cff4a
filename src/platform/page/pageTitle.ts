/** Does nothing on phones, whose screen readers announce new pages themselves. In browsers, it sets the window's title. */
export const setPageTitle = (_app: string, _isOpened?: boolean) => {};
