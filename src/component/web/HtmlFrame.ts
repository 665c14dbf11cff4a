/** Props of `HtmlFrameView`, which shows HTML that the app has created. */
export interface HtmlFrameProps {
  /** Describes the content for screen readers. */
  title: string;
  html: string;
  /** Called with each message from the page. */
  onMessage: (text: string) => void;
}
