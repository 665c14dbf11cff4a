import type { ComponentType } from 'react';
import { type Overlay, showOverlay } from '../overlay/overlays';

/** Draws a view above everything, from code that has none of its own. */
export const ShowRootView = (Content: ComponentType<{ onDismiss: () => void }>): Overlay =>
  showOverlay((close) => <Content onDismiss={close} />);
