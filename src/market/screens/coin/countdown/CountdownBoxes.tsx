/*
 * Draws a countdown as a row of boxes with colons between them. `useLastingTime` turns the target
 * moment into parts, and the `units` table decides which parts appear, in which order and under
 * which title.
 */
import { Fragment } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLastingTime } from '@/market/screens/listing/useLastingTime';

/**
 * `part` is looked up in `lastingDate` and `title` is a text key. `as const` keeps both as literal
 * types, so that these lookups can be type-checked.
 */
const units = [
  { part: 'day', title: 'coin_listing_days' },
  { part: 'hour', title: 'coin_listing_hours' },
  { part: 'minute', title: 'coin_listing_minutes' },
  { part: 'second', title: 'coin_listing_seconds' },
] as const;

/** Shows the time until a moment, given in milliseconds, in days, hours, minutes and seconds. */
export const CountdownBoxes = ({ until }: { until: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Without a `lastingDate`, each box shows "--". A part that is 0 still shows as 0, because `??`
  // replaces only null and undefined.
  const { lastingDate } = useLastingTime(until);
  return (
    <View role="timer" style={style.row}>
      {units.map(({ part, title }, index) => (
        <Fragment key={part}>
          {index > 0 && <Text style={style.dots}>:</Text>}
          <View style={style.unit}>
            <Text style={style.figure}>{lastingDate?.[part] ?? '--'}</Text>
            <Text style={style.title}>{st(title)}</Text>
          </View>
        </Fragment>
      ))}
    </View>
  );
};

/**
 * `tabular-nums` gives all digits the same width, so that the figures don't shift while they count
 * down.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 8 },
  unit: { minWidth: 56, alignItems: 'center', gap: 4 },
  figure: {
    alignSelf: 'stretch',
    borderRadius: corner.control,
    overflow: 'hidden',
    fontSize: 20,
    lineHeight: 48,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
    color: t.accent,
    backgroundColor: t.raised,
  },
  dots: { fontSize: 16, lineHeight: 48, color: t.secondarySub },
  title: { ...font.label, color: t.secondary },
}));
