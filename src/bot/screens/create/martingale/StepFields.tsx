import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MartingalePriceScaleType } from '@/bot/terms';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafetyOrders } from './SafetyOrders';

const { fixed_num, percentage } = MartingalePriceScaleType;

interface Steps {
  /** Step between the prices of two orders: a percentage, or an amount of the quote coin. */
  priceScale: string;
  priceScaleType: keyof typeof MartingalePriceScaleType;
  /** Number of orders after the first one. */
  safetyOrders: string;
  /** Size of each order in relation to the previous one. */
  volumeScale: string;
  /** Profit of each round as a percentage. */
  takeProfit: string;
}

interface Props {
  value: Steps;
  onChange: (part: Partial<Steps>) => void;
  symbol: ExchangeSymbol;
  /** The step can be an amount instead of a percentage. Only useful for a single coin. */
  canBeAmount: boolean;
  /** Allowed price steps for display: percentages such as "1%", or amounts in the quote coin. */
  limits: { min: string; max?: string };
}

/** Price steps, take-profit and safety orders of a round, which ends when it reaches the take-profit. */
export const StepFields = ({ value, onChange, symbol, canBeAmount, limits }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isAmount = value.priceScaleType === fixed_num;
  return (
    <>
      <TradeInputV2
        label={st('martingale_price_step')}
        value={value.priceScale}
        onTextChanged={(priceScale) => onChange({ priceScale })}
        precision={isAmount ? symbol.precision : 2}
        suffix={
          canBeAmount ? (
            <SimpleDropDownSelector
              label={st('martingale_step_unit')}
              value={value.priceScaleType}
              options={[
                { value: percentage, label: '%' },
                { value: fixed_num, label: symbol.quoteDisplay },
              ]}
              // Clears the value, as a percentage makes no sense as an amount.
              onSelect={(priceScaleType) => onChange({ priceScaleType, priceScale: '' })}
            />
          ) : (
            '%'
          )
        }
      />
      <Text style={style.hint}>
        {limits.max === undefined
          ? st('martingale_step_least', { min: limits.min })
          : st('martingale_step_limits', { min: limits.min, max: limits.max })}
      </Text>
      <TradeInputV2
        label={st('martingale_take_profit')}
        value={value.takeProfit}
        onTextChanged={(takeProfit) => onChange({ takeProfit })}
        precision={2}
        suffix="%"
      />
      <SafetyOrders
        value={value}
        onChange={({ safetyOrders, volumeScale }) => onChange({ safetyOrders, volumeScale })}
      />
    </>
  );
};

const styles = createStyles((t) => ({ hint: { marginTop: -8, ...font.label, color: t.secondary } }));
