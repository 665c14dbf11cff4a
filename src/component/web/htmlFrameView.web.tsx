import type { HtmlFrameProps } from './HtmlFrame';
import { IsolatedFrame } from './IsolatedFrame';

/** Shows HTML that the app has created, including third-party scripts. */
export const HtmlFrameView = ({ title, html, onMessage }: HtmlFrameProps) => (
  <IsolatedFrame title={title} page={{ srcDoc: html }} onMessage={onMessage} />
);
