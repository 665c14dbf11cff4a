import { use, useEffect, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useIsFirstRenderDone } from '@/base/activity/useIsFirstRenderDone';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazySection } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { FirstDepositContext, HomePageContext } from './HomePageContext';
import { GuestTop } from './HomeStart';
import { HomeTop } from './HomeTop';
import { type Heights, readHeights, saveHeights } from './savedHeights';
import { type HomeSection, homeSections } from './sections';
import { SectionSlot } from './SectionSlot';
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
/** Before the first deposit, the top has another height, which is stored under this key instead of `userTop.key`. */
const firstDepositKey = 'first deposit';
/** Sections without a gap above them. */
const keysWithoutGap = new Set([header.key, userTop.key, guestTop.key]);

interface Props {
  isGuest: boolean;
  sections: readonly HomeSection[];
  /** Called when the user scrolls near the end of the sections. */
  onEndNear: () => void;
}

/**
 * Top of the page and its sections. They are mounted as the user scrolls down. Until a section has loaded, it takes up the height
 * that it had on the last visit, so that nothing moves.
 */
export const HomeSections = ({ isGuest, sections, onEndNear }: Props) => {
  const { offsetY } = use(HomePageContext);
  const screenHeight = useWindowDimensions().height;
  // At first, only render sections on the screen.
  const preparedHeight = useIsFirstRenderDone() ? 2 * screenHeight : screenHeight;
  // `heights` are measured on this visit, `storedHeights` are those of earlier ones.
  const [heights, setHeights] = useState<Heights>({});
  const [storedHeights] = useState(readHeights);
  // Sections that aren't measured yet keep their stored heights.
  useEffect(() => saveHeights(heights), [heights]);
  // `UserTop` sets this when the balance has loaded. Until then, the space for it is reserved by a guess: if only the height before
  // a first deposit is stored, the user had none on any earlier visit.
  const [isFirstDepositPending, setFirstDepositPending] = useState(
    () => firstDepositKey in storedHeights && !(userTop.key in storedHeights),
  );
  const heightKeyOf = ({ key }: HomeSection) =>
    key === userTop.key && isFirstDepositPending ? firstDepositKey : key;
  const visibleSections: HomeSection[] = [header, isGuest ? guestTop : userTop, ...sections];
  const heightOf = (section: HomeSection) =>
    heights[heightKeyOf(section)] ?? storedHeights[heightKeyOf(section)] ?? section.height;
  /** Distance from the top of the page to the end of each section. */
  const sectionEnds: number[] = [];
  for (const section of visibleSections) sectionEnds.push((sectionEnds.at(-1) ?? 0) + heightOf(section));
  /** Whether a section is on the screen, or at most one screen above or below it. Others are paused, or not mounted yet. */
  const isNear = (index: number) =>
    (sectionEnds[index - 1] ?? 0) < offsetY + preparedHeight &&
    (sectionEnds[index] ?? 0) > offsetY - screenHeight;
  const isEndNear = (sectionEnds.at(-1) ?? 0) < offsetY + 2 * screenHeight;
  useEffect(() => {
    if (isEndNear) onEndNear();
  }, [isEndNear, onEndNear]);
  const sectionViews = visibleSections.map((section, index) => (
    <SectionSlot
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
