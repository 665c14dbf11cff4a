/** Phones tell of a new page themselves. */
export const tellPageName = (_app: string, _isOpened?: boolean) => {};
