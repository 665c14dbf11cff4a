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
  /**
   * A page of ours. What it leads to elsewhere opens in the phone's browser: within the app, strangers could use the camera.
   */
  isOwn?: boolean;
  /** Nothing of it stays on the phone, so that the next user isn't signed in there as this one. */
  isForgotten?: boolean;
  /** The user has got to another page. A browser doesn't tell to which: its address is empty. */
  onMove: (place: { url: string; canGoBack: boolean; canGoForward: boolean }) => void;
  /** The page at `url`, or another one of its site, tells the app something. */
  onMessage: (text: string) => void;
}
