import { Platform } from 'react-native';
import { type Route, TabView as Pages, type TabViewProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/**
 * Browsers scroll hidden content into view when it gets the focus, which would leave the pages misaligned. `clip` prevents that.
 */
const clipped = { flex: 1, overflowX: 'clip', overflowY: 'clip' };

const isBrowser = Platform.OS === 'web';

/** Swipeable pages. In browsers, only the tabs switch them: swiping also scrolls rows, and goes back in the browser's history. */
export const TabView = <T extends Route>({ style, ...props }: TabViewProps<T>) => (
  <Pages
    direction={useRightToLeft() ? 'rtl' : 'ltr'}
    // In browsers, the default would take the focus from any field, even from one in a dialog above the pages.
    {...(isBrowser && { keyboardDismissMode: 'none', swipeEnabled: false })}
    {...props}
    style={[isBrowser && clipped, style]}
  />
);
