/*
 * Turns a record into a card with a title, a time and an amount. The product's kind and the
 * record's type select the title, while the type alone decides the amount's prefix and color.
 */
import { useTranslators } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { RecordCard } from '@/component/list/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { getInterestPrefix, recordText } from '../records/recordKinds';
import type { EarnRecord, StakingModuleTag } from '../terms';

interface Props {
  tag: StakingModuleTag;
  record: EarnRecord;
}

/** One thing that has happened to the user's money in a product. */
export const RecordRow = ({ tag, record }: Props) => {
  const { $st, $num } = useTranslators();
  const theme = useTheme();
  const { op_type, time, coin } = record;
  // Can be empty, in which case the card gets an empty title instead of a translation.
  const title = recordText(tag, op_type);
  // The check below uses this formatted value, not the raw one. Whatever isn't above 0 here, `NaN`
  // included, shows a text instead of a number and coin.
  const amount = NumberCommonUtils.formatterDecimal(record.amount, 8);
  const color = op_type === 'issue_profit' ? theme.increase : theme.accent;
  return (
    <RecordCard
      title={title ? $st(title) : ''}
      time={time}
      value={
        amount.greaterThan(0) ? (
          <CurrencyText
            text={getInterestPrefix(op_type) + $num(amount)}
            currency={SymbolDataProvider.getCoinDisplay(coin)}
            textStyle={{ color }}
          />
        ) : (
          <CurrencyText text={$st('fm_staking_issue_profit_too_small')} />
        )
      }
    />
  );
};
