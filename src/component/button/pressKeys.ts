import { Platform } from 'react-native';

interface KeyPress {
  key: string;
  preventDefault: () => void;
  stopPropagation: () => void;
  target: unknown;
  currentTarget: { click: () => void };
}

/**
 * In a browser, Enter and the space bar press buttons by themselves, but neither links nor ticks nor tabs nor choices,
 * which take these.
 */
export const pressKeys = Platform.OS === 'web' && {
  // Before the library, which answers some of these keys with an event that no press has.
  onKeyDownCapture: (event: KeyPress) => {
    // A link within a row is not the row.
    if (event.target !== event.currentTarget || (event.key !== ' ' && event.key !== 'Enter')) return;
    event.preventDefault();
    event.stopPropagation();
    event.currentTarget.click();
  },
};
