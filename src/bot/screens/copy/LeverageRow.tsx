import { useStr } from '@/base/texts/translate';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { allLeverageTiers } from '@/futures/pair/allLeverageTiers';
import { DefaultMaxLeverage } from '@/futures/pair/leverageTiers';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  bot: PublishedBot;
  leverage: number;
  onChange: (leverage: number) => void;
}

/**
 * Leverage of a bot that follows signals: futures trades that an expert suggests. It applies to all coins of the bot, so the lowest
 * of their maximums is the limit.
 */
export const LeverageRow = ({ bot: { order, ratios }, leverage, onChange }: Props) => {
  const st = useStr();
  const { data: tiers = {} } = useQuery(allLeverageTiers);
  // `ratios` has an entry for each coin of the bot.
  const limits = ratios.map(({ base }) => tiers[`${base}/${order.quote}`]?.maxLeverage ?? DefaultMaxLeverage);
  const openLeverageSheet = useLeverageSheet({
    leverage,
    symbol: order.symbol,
    onChange,
    extraMaxLeverage: limits.length ? Math.min(...limits) : undefined,
  });
  return (
    <ChoiceRow title={st('future_position_leverage')} value={`${leverage}x`} onPress={openLeverageSheet} />
  );
};
