import { Activity, type ComponentType, use, useEffect, useEffectEvent, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { loadTexts } from '@/base/texts/loadTexts';
import { useInterval } from '@/component/hooks/timing';
import { lazySection } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { queries } from '@/network/query/queries';
import { FirstDepositContext, HomePageContext } from './HomePageContext';
import { GuestTop } from './HomeStart';
import { HomeTop } from './HomeTop';
import { type Heights, keepHeights, readHeights } from './keptHeights';
import type { HomeSection } from './sections';
import { TopSkeleton } from './TopSkeleton';

const UserTop = lazySection(
  () => Promise.all([import('./UserTop'), loadTexts('home/screens/home/UserTop')]),
  { name: 'home', fallback: <TopSkeleton />, Problem: LoadFailed },
);

const UserPlace = () => (
  <View style={{ paddingHorizontal: 16 }}>
    <UserTop.View />
  </View>
);

const header = { key: 'top', View: HomeTop, height: 48 };
const userTop = { key: 'user', View: UserPlace, height: 412 };
const guestTop = { key: 'guest', View: GuestTop.View, height: 374 };
/** The name under which the height of a user's top is kept until their first deposit. */
const firstDeposit = 'first deposit';
/** These stand without a gap above them. */
const closeKeys = new Set([header.key, userTop.key, guestTop.key]);

interface Props {
  isGuest: boolean;
  sections: readonly HomeSection[];
  /** The user comes near to what follows below. */
  onEndNear: () => void;
}

interface PlaceProps {
  View: ComponentType;
  isNear: boolean;
  height: number;
  hasGap: boolean;
  /** Called with the height that the section takes by itself, once that is known. */
  onMeasure: (height: number) => void;
}

const gap = 24;
/** Milliseconds after which a section that is lower than last time is taken to have less to show, and gives up the room. */
const waitLimit = 2000;

/** Whether a section has had time for its answers; true for good from then on. */
const useIsSettled = (hasBegun: boolean) => {
  const [isSettled, setSettled] = useState(false);
  // Behind another page nothing is asked.
  const isWaiting = usePageActive() && hasBegun && !isSettled;
  useInterval(
    () => {
      if (!queries.isAsking()) setSettled(true);
    },
    isWaiting ? waitLimit : undefined,
  );
  return isSettled;
};

/** A section comes when the user gets near. Far away it keeps its place and its state, and nothing in it goes on. */
const SectionPlace = ({ View: Section, isNear, height, hasGap, onMeasure }: PlaceProps) => {
  const [wasNear, setWasNear] = useState(isNear);
  if (isNear && !wasNear) setWasNear(true);
  const isSettled = useIsSettled(wasNear);
  // The height counts only once the answers are there: what is shown until then may be higher or lower.
  const [own, setOwn] = useState<number>();
  const tell = useEffectEvent(onMeasure);
  useEffect(() => {
    if (isSettled && own !== undefined) tell(own);
  }, [isSettled, own]);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // A page behind another one has no size in browsers.
    if (isNear && layout.width) setOwn(layout.height);
  };
  const kept = isNear && isSettled ? 0 : height;
  // What is about to be drawn has something to show, until it turns out otherwise.
  const taken = own ?? Number(wasNear);
  return (
    <View style={[hasGap && Math.max(kept, taken) > 0 && { marginTop: gap }, { minHeight: kept }]}>
      {wasNear && (
        <Activity mode={isNear ? 'visible' : 'hidden'}>
          <View onLayout={measure}>
            <Section />
          </View>
        </Activity>
      )}
    </View>
  );
};

/** The page's top and its sections, as far as the user has come. */
export const HomeSections = ({ isGuest, sections, onEndNear }: Props) => {
  const { offsetY } = use(HomePageContext);
  const screen = useWindowDimensions().height;
  const [heights, setHeights] = useState<Heights>({});
  const [last] = useState(readHeights);
  useEffect(() => keepHeights(heights), [heights]);
  const [isFirst, setFirst] = useState(() => firstDeposit in last && !(userTop.key in last));
  const nameOf = ({ key }: HomeSection) => (key === userTop.key && isFirst ? firstDeposit : key);
  const shown: HomeSection[] = [header, isGuest ? guestTop : userTop, ...sections];
  const heightOf = (section: HomeSection) =>
    heights[nameOf(section)] ?? last[nameOf(section)] ?? section.height;
  const ends: number[] = [];
  for (const section of shown) ends.push((ends.at(-1) ?? 0) + heightOf(section));
  const isNear = (index: number) =>
    (ends[index - 1] ?? 0) < offsetY + 2 * screen && (ends[index] ?? 0) > offsetY - screen;
  const isEndNear = (ends.at(-1) ?? 0) < offsetY + 2 * screen;
  useEffect(() => {
    if (isEndNear) onEndNear();
  }, [isEndNear, onEndNear]);
  const places = shown.map((section, index) => (
    <SectionPlace
      key={section.key}
      View={section.View}
      isNear={isNear(index)}
      height={heightOf(section)}
      hasGap={!closeKeys.has(section.key)}
      onMeasure={(height) =>
        setHeights((all) => {
          const name = nameOf(section);
          return all[name] === height ? all : { ...all, [name]: height };
        })
      }
    />
  ));
  return <FirstDepositContext value={setFirst}>{places}</FirstDepositContext>;
};
