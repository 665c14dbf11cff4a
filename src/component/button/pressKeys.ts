import { Platform } from 'react-native';

interface KeyPress {
  key: string;
  preventDefault: () => void;
  stopPropagation: () => void;
  target: unknown;
  currentTarget: { click: () => void };
}

/**
 * In browsers, Enter and the space bar press only buttons. With these props, they also press links, checkboxes, tabs and radio
 * buttons.
 */
export const pressKeys = Platform.OS === 'web' && {
  // Capture phase, as React Native for browsers would otherwise call `onPress` with an incomplete event.
  onKeyDownCapture: (event: KeyPress) => {
    const isInNestedLink = event.target !== event.currentTarget;
    const isPressKey = event.key === ' ' || event.key === 'Enter';
    if (isInNestedLink || !isPressKey) return;
    event.preventDefault();
    event.stopPropagation();
    event.currentTarget.click();
  },
};
