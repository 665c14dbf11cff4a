import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { usePayments } from '@/bot/detail/records/payments';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useIsRowVisible } from '@/component/list/rowVisibility';
import { CardLine, lineHeight } from './CardLine';

/** Interest rates of a lending bot over time. Keeps its height while loading. */
export const CardRateChart = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase } = useTheme();
  const isActive = usePageActive();
  const isVisible = useIsRowVisible(bot.id) && isActive;
  const { listData } = usePayments(bot, isVisible);
  // The latest payment comes first. Withdrawals of earlier payments have no rate.
  const points = (listData ?? [])
    .filter(({ yearlyRate }) => yearlyRate)
    .map(({ time, yearlyRate }) => ({ time, value: Number(yearlyRate) }))
    .toReversed();
  // The figures below contain a single rate.
  if (listData && points.length < 2) return null;
  return (
    <View aria-hidden>
      <Text style={style.name}>{st('annualized_APY')}</Text>
      <View style={style.line}>{listData && <CardLine points={points} color={increase} />}</View>
    </View>
  );
};

const styles = createStyles((t) => ({
  name: { ...font.tag, color: t.secondary },
  line: { height: lineHeight },
}));
