import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type RefreshControlProps, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props extends RefreshControlProps {
  /** The list that is pulled. */
  children?: ReactNode;
}

/** How far a list is pulled until it loads again. */
const full = 60;
/** Until then nothing is seen: whoever scrolls quickly to the start doesn't mean to pull. */
const hidden = 12;
/** A finger moves the list less and less. */
const pulled = (way: number) => 2 * full * (1 - Math.exp(-way / (3 * full)));

const bars = [0.5, 0.8, 0.6, 1, 0.7];

/** Candles that rise and fall while a list loads. */
const Candles = ({ isPlaying }: { isPlaying: boolean }) => {
  const { secondarySub } = useTheme();
  const isMoving = !useReducedMotion() && isPlaying;
  return (
    <View style={styles.candles}>
      {bars.map((share, index) => (
        <View
          key={share}
          style={[
            styles.candle,
            { height: 24 * share, backgroundColor: secondarySub },
            isMoving && [styles.moving, { animationDelay: `${index * -150}ms` } as ViewStyle],
          ]}
        />
      ))}
    </View>
  );
};

/** Whether nothing between the touched element and the list's own place is scrolled down. */
const isAtStart = (touched: EventTarget | null, place: HTMLElement) => {
  for (let node = touched; node instanceof HTMLElement && node !== place; node = node.parentElement)
    if (node.scrollTop > 0) return false;
  return true;
};

/** The element of the page that a view is in browsers. */
const elementOf = ({ current }: RefObject<View | null>) =>
  current instanceof HTMLElement ? current : undefined;

/** Browsers pull no lists by themselves: what every list shows above its rows while a finger pulls it down. */
export const HomePullToRefreshHeader = ({ refreshing, onRefresh, children }: Props) => {
  const place = useRef<View>(null);
  const header = useRef<View>(null);
  const list = useRef<View>(null);
  const [isHeld, setHeld] = useState(false);
  const isBusy = refreshing || isHeld;

  // Moved directly: a list that is drawn anew with each step of a finger would lag behind it.
  const moveTo = (offset: number, isSmooth = false) => {
    const [above, below] = [elementOf(header), elementOf(list)];
    if (!above || !below) return;
    below.style.transition = isSmooth ? 'transform 200ms ease-out' : '';
    below.style.transform = offset ? `translateY(${offset}px)` : '';
    above.style.opacity = String(Math.min(1, Math.max(0, (offset - hidden) / (full - hidden))));
  };
  const refresh = useEffectEvent(() => {
    setHeld(true);
    onRefresh?.();
  });
  const isFree = useEffectEvent(() => !isBusy);
  const move = useEffectEvent(moveTo);

  useEffect(() => {
    const view = elementOf(place);
    if (!view) return undefined;
    let start: { x: number; y: number } | undefined;
    let isPulling = false;
    let offset = 0;
    const begin = ({ touches, target }: TouchEvent) => {
      const [touch, second] = touches;
      const canPull = touch && !second && isFree() && isAtStart(target, view);
      start = canPull ? { x: touch.clientX, y: touch.clientY } : undefined;
      isPulling = false;
      offset = 0;
    };
    const pull = (event: TouchEvent) => {
      const [touch] = event.touches;
      if (!start || !touch) return;
      const [x, y] = [touch.clientX - start.x, touch.clientY - start.y];
      // The finger's first movement decides: sideways and upwards is no pull.
      if (!isPulling && (y <= 0 || Math.abs(x) > y)) {
        start = undefined;
        return;
      }
      // The pull began on some button or row, which takes a scroll as the sign that it isn't pressed.
      if (!isPulling) view.dispatchEvent(new Event('scroll'));
      isPulling = true;
      if (event.cancelable) event.preventDefault();
      offset = pulled(Math.max(0, y));
      move(offset);
    };
    const release = () => {
      if (!isPulling) return;
      const isEnough = offset >= full;
      move(isEnough ? full : 0, true);
      if (isEnough) refresh();
      start = undefined;
      isPulling = false;
    };
    view.addEventListener('touchstart', begin, { passive: true });
    view.addEventListener('touchmove', pull, { passive: false });
    view.addEventListener('touchend', release);
    view.addEventListener('touchcancel', release);
    return () => {
      view.removeEventListener('touchstart', begin);
      view.removeEventListener('touchmove', pull);
      view.removeEventListener('touchend', release);
      view.removeEventListener('touchcancel', release);
    };
  }, []);

  // A list that hasn't begun to load by now won't: the pull lets go.
  useEffect(() => {
    if (!isHeld || refreshing) return undefined;
    const timer = setTimeout(() => {
      setHeld(false);
      move(0, true);
    }, 100);
    return () => clearTimeout(timer);
  }, [isHeld, refreshing]);

  return (
    <View ref={place} style={styles.place}>
      <View ref={header} aria-hidden style={styles.header}>
        <Candles isPlaying={isHeld} />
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
