import { createRef } from 'react';
import { Animated, type View } from 'react-native';
import { startFade } from './startFade';

/** Minimum time between two animations in milliseconds. */
const minInterval = 1200;

/** Maximum opacity of the shade that browsers show instead of fading the text, which must stay readable. */
export const maxShadeOpacity = 0.2;

/** Animates a price change when its text changes. */
export class PercentAnimHelper {
  /** On phones, falls to 0.5 during the animation. */
  readonly opacityAnimatedValue = new Animated.Value(1);
  /** The view that is darkened in browsers. */
  readonly view = createRef<View>();
  /** Undefined before the first value, which is not animated. */
  private lastText?: string;
  /** Start of the last animation in milliseconds. */
  private startedAt = 0;
  private stop?: () => void;

  /** Call this after each render. `hasTicker`: false while the price is loading. */
  onRender(text: string, hasTicker: boolean) {
    if (!hasTicker) return;
    const hasChanged = this.lastText !== undefined && text !== this.lastText;
    this.lastText = text;
    if (!hasChanged || Date.now() - this.startedAt <= minInterval) return;
    this.stopAnimation();
    this.stop = startFade({
      opacity: this.opacityAnimatedValue,
      view: this.view.current,
      shade: maxShadeOpacity,
    });
    this.startedAt = Date.now();
  }

  stopAnimation() {
    this.stop?.();
  }

  /** Stops the animation, and forgets the last value. Call this when the view shows another pair. */
  resetAnimation() {
    // Skipped for rows without an animation, as lists reuse many rows while scrolling.
    if (this.stop) {
      this.stopAnimation();
      this.stop = undefined;
      this.opacityAnimatedValue.setValue(1);
    }
    this.lastText = undefined;
    this.startedAt = 0;
  }
}
