import type { Ref } from 'react';

/** Controls the website in a `WebFrameView`. */
export interface WebFrameHandle {
  goBack: () => void;
  goForward: () => void;
  /** Reloads the current page. */
  reload: () => void;
  /** Sends a message to the page. */
  post: (text: string) => void;
}

/** Props of `WebFrameView`, which shows a website inside the app. */
export interface WebFrameProps {
  ref: Ref<WebFrameHandle>;
  url: string;
  /** The address at which navigation ends. It is reported to `onMove`, but never opened. */
  landing?: string;
  /**
   * One of our own pages. Its external links open in the browser, as external sites could otherwise use the camera through the
   * app.
   */
  isOwn?: boolean;
  /** Stores nothing on the device, so that the next user isn't signed in there as the previous one. */
  isIncognito?: boolean;
  /** Called when the user has navigated. Browsers don't reveal the address, so it is empty there. */
  onMove: (place: { url: string; canGoBack: boolean; canGoForward: boolean }) => void;
  /** Called when a page has loaded. */
  onLoad?: () => void;
  /** Called with messages from the page at `url` or from another page of the same origin. */
  onMessage: (text: string) => void;
}
