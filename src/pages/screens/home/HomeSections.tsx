import { Activity, type ComponentType, use, useEffect, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions, View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { LoadFailed } from '@/component/view/LoadFailed';
import { lazyView } from '@/component/view/lazyView';
import { HomePageContext } from './HomePageContext';
import { HomeTop } from './HomeTop';
import { type Heights, keepHeights, readHeights } from './keptHeights';
import type { HomeSection } from './sections';

const UserTop = lazyView(
  async () => {
    const [top] = await Promise.all([
      import('@/pages/screens/home/UserTop'),
      loadTexts('pages/screens/home/UserTop'),
    ]);
    return top.default;
  },
  { name: 'home', Problem: LoadFailed },
);

const GuestTop = lazyView(async () => (await import('./GuestTop')).GuestTop, {
  name: 'home',
  Problem: LoadFailed,
});

const UserPlace = () => (
  <View style={{ paddingHorizontal: 16 }}>
    <UserTop.View />
  </View>
);

const header = { key: 'top', View: HomeTop, height: 48 };
const userTop = { key: 'user', View: UserPlace, height: 412 };
const guestTop = { key: 'guest', View: GuestTop.View, height: 372 };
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
  onMeasure: (height: number) => void;
}

const gap = 24;
/** What is not as high as it was by then has less to show. */
const patience = 4000;

/** A section comes when the user gets near. Far away it keeps its place and its state, and nothing in it goes on. */
const SectionPlace = ({ View: Section, isNear, height, hasGap, onMeasure }: PlaceProps) => {
  const [wasNear, setWasNear] = useState(isNear);
  if (isNear && !wasNear) setWasNear(true);
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    if (!wasNear) return undefined;
    const timer = setTimeout(() => setSettled(true), patience);
    return () => clearTimeout(timer);
  }, [wasNear]);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    // A page behind another one has no size in browsers.
    if (isNear && layout.width) onMeasure(layout.height);
  };
  return (
    <View
      onLayout={measure}
      style={[hasGap && height > 0 && { marginTop: gap }, !(isNear && isSettled) && { minHeight: height }]}
    >
      {wasNear && (
        <Activity mode={isNear ? 'visible' : 'hidden'}>
          <Section />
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
  const shown: HomeSection[] = [header, isGuest ? guestTop : userTop, ...sections];
  const heightOf = ({ key, height }: HomeSection) => heights[key] ?? last[key] ?? height;
  const ends: number[] = [];
  for (const section of shown) ends.push((ends.at(-1) ?? 0) + heightOf(section));
  const isNear = (index: number) =>
    (ends[index - 1] ?? 0) < offsetY + 2 * screen && (ends[index] ?? 0) > offsetY - screen;
  const isEndNear = (ends.at(-1) ?? 0) < offsetY + 2 * screen;
  useEffect(() => {
    if (isEndNear) onEndNear();
  }, [isEndNear, onEndNear]);
  return shown.map((section, index) => (
    <SectionPlace
      key={section.key}
      View={section.View}
      isNear={isNear(index)}
      height={heightOf(section)}
      hasGap={!closeKeys.has(section.key)}
      onMeasure={(height) =>
        setHeights((all) => (all[section.key] === height ? all : { ...all, [section.key]: height }))
      }
    />
  ));
};
