/** Scroll bars, fields and the room behind the page are light or dark as told; without a name, as the phone is. */
export const setNativeTheme = (name?: 'light' | 'dark') => {
  document.documentElement.style.colorScheme = name ?? '';
};
