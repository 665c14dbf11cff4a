/*
 * Lists the trading sessions of each weekday in rows, with the market's time zone below them. The
 * day keys of `weekdays` serve twice: for the localized title, and to look up that day's sessions
 * in `weeks`. Times appear as the rule states them, without conversion to the user's zone.
 */
import { Text, View } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { localeData } from '@/base/texts/localeData';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type TradeTimeRule, weekdays } from '@/market/tags/tradeTimeRule';
import { CoinDetailRow } from '@/market/views/pair/CoinDetailRow';

/** Localized names of the weekdays. 4 January 1970 was a Sunday. */
const dayNames = (locale: string) => {
  // UTC here matches `Date.UTC` below; with the device's zone, names would shift by a day west of
  // Greenwich.
  const { format } = new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' });
  return weekdays.map((name, index) => ({ name, title: format(Date.UTC(1970, 0, 4 + index)) }));
};

/** Trading hours of a pair by weekday, in the market's time zone. */
export const TradeTimeInfoView = ({ rule: { tz, weeks } }: { rule: TradeTimeRule }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { locale } = useSlice(localeData);
  // `weekdays` starts with Sunday, which moves to the end so that rows begin with Monday.
  const [sunday, ...others] = dayNames(locale);
  return (
    <View>
      {[...others, sunday].flatMap((day) => {
        if (!day) return [];
        // A day without sessions gives an empty text, so the row says "closed" instead.
        const sessions = (weeks[day.name]?.trade ?? []).map(({ start, end }) => `${start}–${end}`).join(', ');
        return (
          <CoinDetailRow key={day.name} title={day.title}>
            {sessions || st('trade_hours_closed')}
          </CoinDetailRow>
        );
      })}
      <Text style={style.zone}>{st('trade_hours_zone', { zone: tz })}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  zone: { paddingTop: 8, ...font.label, color: t.secondary },
}));
