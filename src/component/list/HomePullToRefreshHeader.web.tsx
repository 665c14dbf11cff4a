import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type RefreshControlProps, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props extends RefreshControlProps {
  /** The list. */
  children?: ReactNode;
}

/** Pixels by which the list must have moved to reload when it is released. The finger moves further: see `dampedDistance`. */
const refreshDistance = 60;
/** Pixels before the indicator appears, to ignore fast scrolling to the start. */
const minVisibleDistance = 12;
/** Reduces the list's movement with increasing distance. */
const dampedDistance = (distance: number) =>
  2 * refreshDistance * (1 - Math.exp(-distance / (3 * refreshDistance)));

/** Relative heights of the candles in the animation. Each must be unique, as it is also the key of its view. */
const candleHeights = [0.5, 0.8, 0.6, 1, 0.7];

/** Animation while the list reloads. */
const Candles = ({ isPlaying }: { isPlaying: boolean }) => {
  const { secondarySub } = useTheme();
  const isMoving = !useReducedMotion() && isPlaying;
  return (
    <View style={styles.candles}>
      {candleHeights.map((heightRatio, index) => (
        <View
          key={heightRatio}
          style={[
            styles.candle,
            { height: 24 * heightRatio, backgroundColor: secondarySub },
            isMoving && [styles.moving, { animationDelay: `${index * -150}ms` } as ViewStyle],
          ]}
        />
      ))}
    </View>
  );
};

/** Whether no view between the touched element and the list is scrolled down. */
const isAtStart = (touched: EventTarget | null, container: HTMLElement) => {
  for (let node = touched; node instanceof HTMLElement && node !== container; node = node.parentElement)
    if (node.scrollTop > 0) return false;
  return true;
};

/** The DOM element of a view. */
const elementOf = ({ current }: RefObject<View | null>) =>
  current instanceof HTMLElement ? current : undefined;

/** Pull-to-refresh for browsers, which don't support it natively. */
export const HomePullToRefreshHeader = ({ refreshing, onRefresh, children }: Props) => {
  const container = useRef<View>(null);
  const header = useRef<View>(null);
  const list = useRef<View>(null);
  /** True from the release until the list has reloaded. `refreshing` can start later. */
  const [isWaiting, setWaiting] = useState(false);
  const isBusy = refreshing || isWaiting;

  // Changes the style directly, as rendering the list would be too slow.
  const moveTo = (offset: number, { isSmooth = false } = {}) => {
    const [above, below] = [elementOf(header), elementOf(list)];
    if (!above || !below) return;
    below.style.transition = isSmooth ? 'transform 200ms ease-out' : '';
    below.style.transform = offset ? `translateY(${offset}px)` : '';
    above.style.opacity = String(
      Math.min(1, Math.max(0, (offset - minVisibleDistance) / (refreshDistance - minVisibleDistance))),
    );
  };
  const refresh = useEffectEvent(() => {
    setWaiting(true);
    onRefresh?.();
  });
  const canRefresh = useEffectEvent(() => !isBusy);
  const move = useEffectEvent(moveTo);

  useEffect(() => {
    const view = elementOf(container);
    if (!view) return undefined;
    let start: { x: number; y: number } | undefined;
    let isPulling = false;
    let offset = 0;
    const handleTouchStart = ({ touches, target }: TouchEvent) => {
      const [touch, second] = touches;
      const canPull = touch && !second && canRefresh() && isAtStart(target, view);
      start = canPull ? { x: touch.clientX, y: touch.clientY } : undefined;
      // A second finger ends the gesture.
      if (isPulling) move(0, { isSmooth: true });
      isPulling = false;
      offset = 0;
    };
    const handleTouchMove = (event: TouchEvent) => {
      const [touch] = event.touches;
      if (!start || !touch) return;
      const [x, y] = [touch.clientX - start.x, touch.clientY - start.y];
      // Only a first movement downwards starts the gesture.
      if (!isPulling && (y <= 0 || Math.abs(x) > y)) {
        start = undefined;
        return;
      }
      // Cancels the press of a touched button, as scrolling would.
      if (!isPulling) view.dispatchEvent(new Event('scroll'));
      isPulling = true;
      if (event.cancelable) event.preventDefault();
      offset = dampedDistance(Math.max(0, y));
      move(offset);
    };
    const handleTouchEnd = () => {
      if (!isPulling) return;
      const isPulledFarEnough = offset >= refreshDistance;
      move(isPulledFarEnough ? refreshDistance : 0, { isSmooth: true });
      if (isPulledFarEnough) refresh();
      start = undefined;
      isPulling = false;
    };
    view.addEventListener('touchstart', handleTouchStart, { passive: true });
    view.addEventListener('touchmove', handleTouchMove, { passive: false });
    view.addEventListener('touchend', handleTouchEnd);
    view.addEventListener('touchcancel', handleTouchEnd);
    return () => {
      view.removeEventListener('touchstart', handleTouchStart);
      view.removeEventListener('touchmove', handleTouchMove);
      view.removeEventListener('touchend', handleTouchEnd);
      view.removeEventListener('touchcancel', handleTouchEnd);
    };
  }, []);

  // Moves the list back 100 ms after loading has ended, or after the release if loading hasn't started by then.
  useEffect(() => {
    if (!isWaiting || refreshing) return undefined;
    const timer = setTimeout(() => {
      setWaiting(false);
      move(0, { isSmooth: true });
    }, 100);
    return () => clearTimeout(timer);
  }, [isWaiting, refreshing]);

  return (
    <View ref={container} style={styles.place}>
      <View ref={header} aria-hidden style={styles.header}>
        <Candles isPlaying={isWaiting} />
      </View>
      <View ref={list} style={styles.list}>
        {children}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  place: { flex: 1, overflow: 'hidden' },
  list: { flex: 1 },
  header: {
    position: 'absolute',
    top: 0,
    start: 0,
    end: 0,
    height: 48,
    paddingTop: 12,
    alignItems: 'center',
    opacity: 0,
  },
  candles: {
    width: 48,
    height: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
  candle: { width: 4, borderRadius: 2 },
  moving: {
    animationKeyframes: { '0%': { transform: 'scaleY(0.4)' }, '100%': { transform: 'scaleY(1)' } },
    animationDuration: '450ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  } as ViewStyle,
});
