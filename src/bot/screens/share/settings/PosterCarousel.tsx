/*
 * Shows the same poster data in different layouts, side by side in a paging scroller with a row of
 * marks below. The caller owns the selection: scrolling works out the nearest page and reports it
 * through `onChoose`, and the new `chosen` then comes back as a prop. Pressing a mark merely
 * scrolls, so both ways of selecting end in the same scroll handler. The caller's ref moves along
 * with the selection, as it is attached to the chosen poster alone.
 */
import { type Ref, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { scrollOffsetsOf } from '@/component/layout/scrollOffsets';
import { type PosterLayoutName, layouts } from '@/share/layouts';
import type { PosterData } from '@/share/poster';
import { Poster } from '@/share/views/Poster';

/**
 * The order of the keys in `layouts` is the order of the pages and marks. Positions in this array
 * are also used to convert between scroll offsets and names.
 */
const names = Object.keys(layouts) as PosterLayoutName[];
const height = 280;
/**
 * The border lies outside the frame's content box, so it is subtracted twice from the available
 * size: 280 - 2 * 1 leaves a height of 278.
 */
const frameWidth = 1;
/** The poster becomes the picture of a public post. The post already shows its author, and amounts stay private. */
const setting = { showProfile: false, showPnl: false };

interface Props {
  data: PosterData;
  chosen: PosterLayoutName;
  onChoose: (name: PosterLayoutName) => void;
  /** The selected poster, to take a picture of it. */
  ref: Ref<View>;
}

/** Selects one of the poster layouts. */
export const PosterCarousel = ({ data, chosen, onChoose, ref }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const scroller = useRef<ScrollView>(null);
  // Stays 0 until the first `onLayout`. No poster is rendered before that, as the scale below
  // would be negative.
  const [width, setWidth] = useState(0);
  // Scroll offsets of the first poster and of each further one depend on the text direction.
  const { start, direction } = scrollOffsetsOf(useRightToLeft(), (names.length - 1) * width);
  const current = names.indexOf(chosen);
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) => {
          // The absolute value makes this work in both text directions. With pages 390 wide, a
          // distance of 800 gives 2.05, rounded to the page at index 2. The selection thus changes
          // halfway between two pages, not when scrolling stops.
          const distance = Math.abs(nativeEvent.contentOffset.x - start);
          const name = names[Math.round(distance / nativeEvent.layoutMeasurement.width)];
          // Scroll events arrive repeatedly during one swipe, so an unchanged name isn't reported
          // again. The name is undefined if the rounded index is past the last page.
          if (name && name !== chosen) onChoose(name);
        }}
      >
        {names.map((name, index) => {
          const layout = layouts[name];
          // The smaller ratio makes the poster fit both ways. For example, a layout of 360 by 600
          // in a width of 390 has the ratios 388 / 360 = 1.08 and 278 / 600 = 0.463. The frame
          // becomes about 167 by 278, and the poster is moved left by 360 * 0.537 / 2, about 97.
          const scale = Math.min(
            (width - 2 * frameWidth) / layout.width,
            (height - 2 * frameWidth) / layout.height,
          );
          // Only the selected poster and its neighbours are rendered.
          return (
            <View key={name} style={[style.page, { width }]}>
              {Math.abs(index - current) < 2 && width > 0 && (
                <View style={[style.frame, { width: layout.width * scale, height: layout.height * scale }]}>
                  <View
                    style={{
                      position: 'absolute',
                      // The poster is scaled around its centre: this moves it to the corner of the frame.
                      left: (layout.width * (scale - 1)) / 2,
                      top: (layout.height * (scale - 1)) / 2,
                      transform: [{ scale }],
                    }}
                  >
                    <Poster ref={name === chosen ? ref : undefined} {...{ data, layout, setting }} />
                  </View>
                </View>
              )}
            </View>
          );
        })}
      </ScrollView>
      <View style={style.marks}>
        {names.map((name, index) => (
          <TouchableOpacity
            key={name}
            role="button"
            aria-label={st(layouts[name].title)}
            aria-pressed={name === chosen}
            // `onScroll` then selects the poster.
            onPress={() => scroller.current?.scrollTo({ x: start + direction * index * width })}
            style={style.touch}
          >
            <View style={[style.mark, name === chosen && style.current]} />
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

/**
 * The touch areas are 44 high around marks of 4. The negative margins let them overlap their
 * surroundings, so that the row takes up 28. `current` is applied after `mark`, and so overrides
 * its width and opacity.
 */
const styles = createStyles((t) => ({
  page: { height, alignItems: 'center', justifyContent: 'center' },
  frame: {
    borderRadius: corner.card,
    overflow: 'hidden',
    borderWidth: frameWidth,
    borderColor: t.frame,
    boxSizing: 'content-box',
  },
  marks: { flexDirection: 'row', justifyContent: 'center', marginVertical: -8 },
  touch: { minWidth: 24, height: 44, alignItems: 'center', justifyContent: 'center' },
  mark: { width: 6, height: 4, borderRadius: 2, backgroundColor: t.accent, opacity: 0.3 },
  current: { width: 12, opacity: 1 },
}));
