import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { FormRow } from '@/bot/screens/create/components/FormRow';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { GridDraft } from './gridDraft';

interface Props {
  draft: GridDraft;
  change: (part: Partial<GridDraft>) => void;
  symbol: ExchangeSymbol;
  /** Available leverages. For loan grids, these are ratios of the loan to the user's own money. */
  leverages: readonly number[];
  /** A loan grid only trades with the loan, and the user's coins are the collateral. A leverage grid trades with both. */
  isLoanGrid: boolean;
}

/** Collateral and size of a loan grid's loan. For leverage grids, only the leverage. */
export const LoanFields = ({ draft, change, symbol, leverages, isLoanGrid }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { baseDisplay: base, quoteDisplay: quote } = symbol;
  const { investsBase, leverage = 1 } = draft;
  const isShort = draft.trend === GridFuturesTrend.short;
  const label = st(isLoanGrid ? 'word_loan' : 'bot_leverage_title');
  return (
    <View style={style.part}>
      {isLoanGrid && (
        <>
          <FormRow
            label={st('grid_create_loan_coin')}
            rightLabelNode={
              <SwitchTabBar
                leftTitle={base}
                rightTitle={quote}
                value={investsBase ? SwitchTabItem.left : SwitchTabItem.right}
                // Clears the value, as an amount in dollars makes no sense in coins.
                onSelected={(side) => change({ investsBase: side === SwitchTabItem.left, invest: '' })}
                style={style.coins}
              />
            }
          />
          <Text style={style.text}>
            {st('grid_create_loan_text', {
              own: investsBase ? base : quote,
              // Short grids borrow coins to sell them, long ones borrow money to buy coins.
              lent: isShort ? base : quote,
            })}
          </Text>
        </>
      )}
      <FormRow
        label={label}
        rightLabelNode={
          <SimpleDropDownSelector
            label={label}
            options={leverages.map((value) => ({ value: String(value), label: `${num(value)}x` }))}
            value={String(leverage)}
            onSelect={(value) => change({ leverage: Number(value) })}
          />
        }
      />
      {!isLoanGrid && <Text style={style.text}>{st('grid_create_loan_risk')}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  part: { gap: 8 },
  coins: { width: 160 },
  text: { ...font.label, color: t.secondary },
}));
