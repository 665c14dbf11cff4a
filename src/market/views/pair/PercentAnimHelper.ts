import { createRef } from 'react';
import { Animated, Easing, Platform, type View } from 'react-native';
import { Constants } from '@/platform/constants';

/** A fade may start so long after the last one did. */
const pause = 1200;

const step = (value: Animated.Value, toValue: number, duration: number) =>
  Animated.timing(value, {
    toValue,
    duration,
    easing: Easing.linear,
    isInteraction: false,
    useNativeDriver: Constants.useNativeDriver,
  });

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
    this.stop = this.fade();
    this.startedAt = Date.now();
  }

  stopAnimation() {
    this.stop?.();
  }

  resetAnimation() {
    this.stopAnimation();
    this.opacityAnimatedValue.setValue(1);
    this.startedAt = undefined;
  }

  private fade(): () => void {
    const view: unknown = this.view.current;
    // A value that scripts move has a browser paint the whole page sixty times a second.
    if (Platform.OS === 'web' && view instanceof HTMLElement) {
      const animation = view.animate({ opacity: [0, shade, shade, 0], offset: [0, 0.4, 0.5, 1] }, 1000);
      return () => animation.finish();
    }
    const value = this.opacityAnimatedValue;
    const animation = Animated.sequence([step(value, 0.5, 400), step(value, 0.5, 100), step(value, 1, 500)]);
    animation.start();
    return () => animation.stop();
  }
}
