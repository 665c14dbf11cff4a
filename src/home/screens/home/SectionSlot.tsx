import { Activity, type ComponentType, useEffect, useEffectEvent, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useInterval } from '@/component/hooks/timing';
import { queries } from '@/network/query/queries';

interface Props {
  View: ComponentType;
  isNear: boolean;
  /** Reserved until the section has loaded, and while it is far from the screen. */
  height: number;
  hasGap: boolean;
  /** Called with the section's own height after its data has loaded. */
  onMeasure: (height: number) => void;
}

const gap = 24;
/** Milliseconds between checks whether a section has loaded. Until then, it doesn't get lower than its stored height. */
const loadCheckInterval = 2000;

/** Whether a section's data has loaded, which is the case once no request of the app is running. Stays true from then on. */
const useHasLoaded = (isStarted: boolean) => {
  const [hasLoaded, setLoaded] = useState(false);
  // Pages in the background don't load anything.
  const isWaiting = usePageActive() && isStarted && !hasLoaded;
  useInterval(
    () => {
      if (!queries.isFetching()) setLoaded(true);
    },
    isWaiting ? loadCheckInterval : undefined,
  );
  return hasLoaded;
};

/** Mounts a section when the user scrolls near it. Far from the screen, it keeps its space and state but is paused. */
export const SectionSlot = ({ View: Section, isNear, height, hasGap, onMeasure }: Props) => {
  const [isMounted, setMounted] = useState(isNear);
  if (isNear && !isMounted) setMounted(true);
  const hasLoaded = useHasLoaded(isMounted);
  // Heights are stored only once the data has loaded: skeletons can be higher or lower.
  const [measuredHeight, setMeasuredHeight] = useState<number>();
  const reportHeight = useEffectEvent(onMeasure);
  useEffect(() => {
    if (hasLoaded && measuredHeight !== undefined) reportHeight(measuredHeight);
  }, [hasLoaded, measuredHeight]);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // In browsers, a page in the background has no size.
    if (isNear && layout.width) setMeasuredHeight(layout.height);
  };
  const reservedHeight = isNear && hasLoaded ? 0 : height;
  // Until it is measured, a mounted section is expected to have content.
  const hasContent = measuredHeight === undefined ? isMounted : measuredHeight > 0;
  return (
    <View
      style={[
        hasGap && (reservedHeight > 0 || hasContent) && { marginTop: gap },
        { minHeight: reservedHeight },
      ]}
    >
      {isMounted && (
        <Activity mode={isNear ? 'visible' : 'hidden'}>
          <View onLayout={measure}>
            <Section />
          </View>
        </Activity>
      )}
    </View>
  );
};
