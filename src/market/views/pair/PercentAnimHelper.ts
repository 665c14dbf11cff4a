import { createRef } from 'react';
import { Animated, type View } from 'react-native';
import { startFade } from './startFade';

/** A fade may start so long after the last one did. */
const pause = 1200;

/** How much a faded change is darkened: a paler one could not be read. */
export const shade = 0.2;

/** Lets a change fade for a moment when it becomes another one. */
export class PercentAnimHelper {
  readonly opacityAnimatedValue = new Animated.Value(1);
  /** What darkens the change while it fades, for browsers. */
  readonly view = createRef<View>();
  /** Nothing while no change has been shown: the first one is no news. */
  private startedAt?: number;
  private shown = '';
  private stop?: () => void;

  onRender(text: string, hasTicker: boolean) {
    if (!hasTicker) return;
    const isNews = this.startedAt !== undefined && text !== this.shown;
    this.startedAt ??= 0;
    this.shown = text;
    if (!isNews || Date.now() - this.startedAt <= pause) return;
    this.stopAnimation();
    this.stop = startFade({ opacity: this.opacityAnimatedValue, view: this.view.current, shade });
    this.startedAt = Date.now();
  }

  stopAnimation() {
    this.stop?.();
  }

  resetAnimation() {
    // Most rows have never faded when a list hands them on.
    if (this.stop) {
      this.stopAnimation();
      this.stop = undefined;
      this.opacityAnimatedValue.setValue(1);
    }
    this.startedAt = undefined;
  }
}
