import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { VolumeScaleRow } from '@/bot/martingale/safetyOrders';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { MartingalePriceScaleType } from '@/bot/terms';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stepOf } from './martingaleDraft';
import { SafetyOrders } from './SafetyOrders';

const { fixed_num, percentage } = MartingalePriceScaleType;

interface Steps {
  /** Step between the prices of two orders, as a percentage and as an amount of the quote coin. */
  priceScale: string;
  priceScaleAmount: string;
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
  /** Returns the most safety orders that the investment allows. Called when the user opens their settings. */
  getVolumeScaleRows?: () => readonly VolumeScaleRow[];
}

/** Fractions for the profit of each round. */
const suggestedProfits = [0.01, 0.02, 0.03, 0.05];

/** Price steps, take-profit and safety orders of a round, which ends when it reaches the take-profit. */
export const StepFields = ({ value, onChange, symbol, canBeAmount, limits, getVolumeScaleRows }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isAmount = value.priceScaleType === fixed_num;
  return (
    <>
      <TradeInputV2
        label={st('martingale_price_step')}
        value={stepOf(value)}
        onTextChanged={(text) => onChange({ [isAmount ? 'priceScaleAmount' : 'priceScale']: text })}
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
              onSelect={(priceScaleType) => onChange({ priceScaleType })}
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
      <PercentField
        label={st('martingale_take_profit')}
        value={value.takeProfit}
        onTextChanged={(takeProfit) => onChange({ takeProfit })}
      />
      <FractionPicker
        kind="tradeButton"
        label={st('martingale_take_profit')}
        shares={suggestedProfits}
        share={Number(value.takeProfit) / 100}
        onChange={(share) => onChange({ takeProfit: new SafeDecimal(share).times(100).toFixed() })}
      />
      <SafetyOrders
        value={value}
        getVolumeScaleRows={getVolumeScaleRows}
        onChange={({ safetyOrders, volumeScale }) => onChange({ safetyOrders, volumeScale })}
      />
    </>
  );
};

const styles = createStyles((t) => ({ hint: { marginTop: -8, ...font.label, color: t.secondary } }));
