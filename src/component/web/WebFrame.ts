import type { Ref } from 'react';

export interface WebFrameHandle {
  goBack: () => void;
  goForward: () => void;
  /** Loads the page that is shown now once more. */
  reload: () => void;
  /** Tells the page something. */
  post: (text: string) => void;
}

export interface WebFrameProps {
  ref: Ref<WebFrameHandle>;
  url: string;
  /** Where the way through these pages ends: an address that `onMove` hears of, and that never opens. */
  landing?: string;
  /** The user has got to another page. A browser doesn't tell to which: its address is empty. */
  onMove: (place: { url: string; canGoBack: boolean; canGoForward: boolean }) => void;
  /** The page at `url`, or another one of its site, tells the app something. */
  onMessage: (text: string) => void;
}
