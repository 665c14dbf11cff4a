import { Animated, Easing } from 'react-native';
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

/** Lets a change fade for a moment when it becomes another one. */
export class PercentAnimHelper {
  readonly opacityAnimatedValue = new Animated.Value(1);
  /** Nothing while no change has been shown: the first one is no news. */
  private startedAt?: number;
  private shown = '';
  private running?: Animated.CompositeAnimation;

  onRender(text: string, hasTicker: boolean) {
    if (!hasTicker) return;
    const isNews = this.startedAt !== undefined && text !== this.shown;
    this.startedAt ??= 0;
    this.shown = text;
    if (!isNews || Date.now() - this.startedAt <= pause) return;
    this.stopAnimation();
    const value = this.opacityAnimatedValue;
    this.running = Animated.sequence([step(value, 0.5, 400), step(value, 0.5, 100), step(value, 1, 500)]);
    this.running.start();
    this.startedAt = Date.now();
  }

  stopAnimation() {
    this.running?.stop();
  }

  resetAnimation() {
    this.stopAnimation();
    this.opacityAnimatedValue.setValue(1);
    this.startedAt = undefined;
  }
}
