/** Screen readers on phones announce new pages themselves. */
export const setPageTitle = (_app: string, _isOpened?: boolean) => {};
