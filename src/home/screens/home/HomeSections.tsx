import { Activity, type ComponentType, use, useEffect, useEffectEvent, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions, View } from 'react-native';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { usePageActive } from '@/base/activity/usePageActive';
import { loadTexts } from '@/base/texts/loadTexts';
import { useInterval } from '@/component/hooks/timing';
import { lazySection } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { queries } from '@/network/query/queries';
import { FirstDepositContext, HomePageContext } from './HomePageContext';
import { GuestTop } from './HomeStart';
import { HomeTop } from './HomeTop';
import { type Heights, readHeights, saveHeights } from './savedHeights';
import { type HomeSection, homeSections } from './sections';
import { TopSkeleton } from './TopSkeleton';

const UserTop = lazySection(
  () => Promise.all([import('./UserTop'), loadTexts('home/screens/home/UserTop')]),
  { name: 'home', fallback: <TopSkeleton />, Problem: LoadErrorButton },
);

const UserTopSection = () => (
  <View style={{ paddingHorizontal: 16 }}>
    <UserTop.View />
  </View>
);

/** Sections of the user, without the top. */
export const sectionsFor = (userId: string | undefined, sections = homeSections) =>
  sections.filter(({ isFor }) => !isFor || isFor({ userId }));

/** Loads what users see without scrolling: the top and two sections. Errors are shown by the sections. */
export const preloadStart = (userId: string | undefined) =>
  Promise.allSettled(
    [userId ? UserTop : GuestTop, ...sectionsFor(userId).slice(0, 2)].map(({ preload }) => preload?.()),
  );

const header = { key: 'top', View: HomeTop, height: 48 };
const userTop = { key: 'user', View: UserTopSection, height: 412 };
const guestTop = { key: 'guest', View: GuestTop.View, height: 374 };
/** Key of the stored height of the user's top before the first deposit. */
const firstDeposit = 'first deposit';
/** Sections without a gap above them. */
const keysWithoutGap = new Set([header.key, userTop.key, guestTop.key]);

interface Props {
  isGuest: boolean;
  sections: readonly HomeSection[];
  /** Called when the user scrolls near the end of the sections. */
  onEndNear: () => void;
}

interface LazySectionProps {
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
const LazySection = ({ View: Section, isNear, height, hasGap, onMeasure }: LazySectionProps) => {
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
  // Until measured, expect a section to have content.
  const expectedHeight = measuredHeight ?? Number(isMounted);
  return (
    <View
      style={[
        hasGap && Math.max(reservedHeight, expectedHeight) > 0 && { marginTop: gap },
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

/** Top of the page and its sections. They are mounted as the user scrolls down. */
export const HomeSections = ({ isGuest, sections, onEndNear }: Props) => {
  const { offsetY } = use(HomePageContext);
  const screenHeight = useWindowDimensions().height;
  // At first, only render sections on the screen.
  const preparedHeight = useIsFirstRenderDone() ? 2 * screenHeight : screenHeight;
  const [heights, setHeights] = useState<Heights>({});
  const [storedHeights] = useState(readHeights);
  // Sections that aren't measured yet keep their stored heights.
  useEffect(() => saveHeights(heights), [heights]);
  // Until the balance has loaded, the stored heights tell whether a first deposit was pending.
  const [isFirstDepositPending, setFirstDepositPending] = useState(
    () => firstDeposit in storedHeights && !(userTop.key in storedHeights),
  );
  const heightKeyOf = ({ key }: HomeSection) =>
    key === userTop.key && isFirstDepositPending ? firstDeposit : key;
  const visibleSections: HomeSection[] = [header, isGuest ? guestTop : userTop, ...sections];
  const heightOf = (section: HomeSection) =>
    heights[heightKeyOf(section)] ?? storedHeights[heightKeyOf(section)] ?? section.height;
  const sectionEnds: number[] = [];
  for (const section of visibleSections) sectionEnds.push((sectionEnds.at(-1) ?? 0) + heightOf(section));
  const isNear = (index: number) =>
    (sectionEnds[index - 1] ?? 0) < offsetY + preparedHeight &&
    (sectionEnds[index] ?? 0) > offsetY - screenHeight;
  const isEndNear = (sectionEnds.at(-1) ?? 0) < offsetY + 2 * screenHeight;
  useEffect(() => {
    if (isEndNear) onEndNear();
  }, [isEndNear, onEndNear]);
  const sectionViews = visibleSections.map((section, index) => (
    <LazySection
      key={section.key}
      View={section.View}
      isNear={isNear(index)}
      height={heightOf(section)}
      hasGap={!keysWithoutGap.has(section.key)}
      onMeasure={(height) =>
        setHeights((all) => {
          const name = heightKeyOf(section);
          return all[name] === height ? all : { ...all, [name]: height };
        })
      }
    />
  ));
  return <FirstDepositContext value={setFirstDepositPending}>{sectionViews}</FirstDepositContext>;
};
