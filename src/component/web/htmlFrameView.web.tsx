import type { HtmlFrameProps } from './HtmlFrame';
import { IsolatedFrame } from './IsolatedFrame';

/** A page that the app has written, with scripts of others in it. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => (
  <IsolatedFrame title={title} page={{ srcDoc: html }} onMessage={onMessage} />
);
