import Popover from 'react-native-popover-view';
import RNModalPopover from 'react-native-popover-view/dist/RNModalPopover';

// The library opens one popover at a time, and takes one that was closed before it stood for open, for good: no menu of the
// app would open any more.
Object.defineProperty(RNModalPopover, 'isShowingInModal', { get: () => false, set: () => {} });

export { Popover };
export { PopoverMode, PopoverPlacement, Rect } from 'react-native-popover-view';
