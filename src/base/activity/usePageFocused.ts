import { useIsFocused } from '@react-navigation/native';

/** Whether the page is the one in front. */
export const usePageFocused = (): boolean => useIsFocused();
