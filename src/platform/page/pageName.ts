/** Screen readers on phones announce new pages themselves. */
export const tellPageName = (_app: string, _isOpened?: boolean) => {};
