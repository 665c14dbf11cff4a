/*
 * Queries the running strategies behind a published bot and draws a row for each, where the same
 * `share` feeds both the percentage and the bar below it. The query is enabled only while the page
 * is active. The section is left out, heading included, as long as there is nothing to list.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { runningStrategies } from '@/bot/copy/runningStrategies';
import { type PublishedBot, publishedTypeName } from '@/bot/published/publishedBot';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { FractionBar } from '@/component/progress/FractionBar';
import { coinName, pairText } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';

/** Running strategies of a lead trader, with their shares of the investment. */
export const Strategies = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `enabled` comes after the spread, so it wins over a value from `runningStrategies`. The empty
  // default covers the time before the first result, which therefore looks the same as having no
  // strategies.
  const { data = [] } = useQuery({ ...runningStrategies(bot), enabled: usePageActive() });
  // This return has to stay below the hooks, since React needs the same hooks in each render.
  if (!data.length) return null;
  return (
    <View style={style.strategies}>
      <CopyBotSectionHeader title={st('copy_bot_running_strategy')} />
      {data.map(({ id, type, base, quote, share }) => (
        <View key={id} style={style.row}>
          <IconCoinMarket target={coinName(base)} size={32} />
          <View style={style.texts}>
            <View style={style.line}>
              <Text style={style.name}>{pairText({ base, quote })}</Text>
              <Text style={style.name}>{num(share, { style: 'percent', precision: 0 })}</Text>
            </View>
            <FractionBar share={share} />
            <Text style={style.kind}>{st(publishedTypeName(type))}</Text>
          </View>
        </View>
      ))}
    </View>
  );
};

/**
 * `texts` takes the width that the icon leaves. Digits of equal width keep the percentages of the
 * rows aligned.
 */
const styles = createStyles((t) => ({
  strategies: { paddingHorizontal: 16, gap: 16 },
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  texts: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  kind: { ...font.label, color: t.secondary },
}));
