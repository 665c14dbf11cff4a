/** Sets light or dark mode of scroll bars, fields and the page background. Follows the system without a name. */
export const setNativeTheme = (name?: 'light' | 'dark') => {
  document.documentElement.style.colorScheme = name ?? '';
};
