import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { Strategy } from '@/bot/copy/runningStrategies';
import { publishedTypeName } from '@/bot/published/publishedBot';
import { CheckBox } from '@/component/choice/CheckBox';
import { pairText } from '@/market/pair/coinName';

const sideNames = { long: 'bot_card_long', short: 'bot_card_short' } as const;
const isSide = (trend: string | undefined): trend is keyof typeof sideNames =>
  trend !== undefined && trend in sideNames;

interface Props {
  /** Running strategies of the leader. */
  strategies: readonly Strategy[];
  selectedIds: readonly string[];
  /** Each strategy gets the same amount, whatever its share of the leader's funds. */
  hasFixedAmount?: boolean;
  onChange: (ids: string[]) => void;
}

/** Running strategies of a lead trader, to select those that a copy joins. */
export const AutoCopyBotStrategyList = ({
  strategies,
  selectedIds,
  hasFixedAmount = false,
  onChange,
}: Props) => {
  const st = useStr();
  const num = useNum();
  const nameOf = ({ type, base, quote, share, trend, leverage }: Strategy) =>
    [
      pairText({ base, quote }),
      st(publishedTypeName(type)),
      isSide(trend) && st(sideNames[trend]),
      Number(leverage) > 0 && `${leverage}x`,
      // Share of the leader's funds that is invested in this strategy.
      !hasFixedAmount && num(share, { style: 'percent', precision: 0 }),
    ]
      .filter(Boolean)
      .join(' · ');
  return strategies.map((strategy) => {
    const { id } = strategy;
    const isSelected = selectedIds.includes(id);
    return (
      <CheckBox
        key={id}
        checked={isSelected}
        onPress={() =>
          onChange(isSelected ? selectedIds.filter((selectedId) => selectedId !== id) : [...selectedIds, id])
        }
        label={nameOf(strategy)}
        style={{ paddingVertical: 12 }}
      />
    );
  });
};
