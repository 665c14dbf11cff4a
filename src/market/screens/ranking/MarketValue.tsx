/*
 * Header of the ranking: the total capitalization in short form, its change over a day, and the
 * time of the last update. It fetches nothing itself, so each part depends on what the parent
 * already has. The time and the change are left out while they are undefined, and the rest stays
 * in place.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CmcInfo } from '@/market/ranking/coinCapRequests';
import { RateTimeZone } from '@/market/screens/coin/price/RateTimeZone';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { isSameDay } from '@/network/date/days';

interface Props {
  /** Undefined while loading. */
  info?: CmcInfo;
  /** Time of the last update. */
  updatedAt?: number;
}

/** Market capitalization of all coins. */
export const MarketValue = ({ info, updatedAt }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const valueText = useValueText();
  const { hour_minute, month_minute } = useDateFormatter();
  // An update from today is shown by its time, an older one by the format with the date, as a bare
  // time would look current. The undefined check comes first because there may have been no update
  // yet.
  const isToday = updatedAt !== undefined && isSameDay(updatedAt, now());
  // `change` is a fraction, as is `changePercent` below, despite its name: 0.01 is 1%.
  const { total_market_cap: total, change_24h: change } = info ?? {};
  // The change is tested against undefined and not for truth, so that a change of 0 is still
  // shown. Number() is needed as the rate display takes a number.
  return (
    <View style={style.block}>
      <View style={style.titles}>
        <Text style={style.title}>{st('ranking_total')}</Text>
        {updatedAt !== undefined && (
          <Text style={style.title}>
            {st('ranking_valued', { time: (isToday ? hour_minute : month_minute)(updatedAt) })}
          </Text>
        )}
      </View>
      <View style={style.figures}>
        <Text style={style.total}>{valueText(total, { short: true })}</Text>
        {change !== undefined && <RateTimeZone changePercent={Number(change)} label={st('ranking_day')} />}
      </View>
    </View>
  );
};

/**
 * Both rows may wrap, so a long translation or a large font moves the second text to the next line
 * instead of squeezing it.
 */
const styles = createStyles((t) => ({
  block: { paddingHorizontal: 18, paddingTop: 12, paddingBottom: 16, gap: 4 },
  titles: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  title: { ...font.label, color: t.secondary },
  figures: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  total: {
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
