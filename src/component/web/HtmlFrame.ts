export interface HtmlFrameProps {
  /** What it shows, for whoever can't see it. */
  title: string;
  html: string;
  /** The page tells the app something. */
  onMessage: (text: string) => void;
}
