/*
 * Turns one record into a card with a title, a time and a signed amount, for transactions as well
 * as profits. The amount is rounded first, and the rounded value decides between a number and a
 * note that it is too small. Fees and the split of returned trial money are added below only where
 * they apply.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import type { EarnRecord } from '@/earn/records/earnRecord';
import { getInterestPrefix, recordText } from '@/earn/records/recordKinds';
import type { StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import type { Numeric } from '@/network/number/SafeDecimal';
import { withSign } from '@/platform/device/isRTL';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/**
 * `tag` is needed besides the record, because the title depends on the kind of product, too.
 */
interface Props {
  tag: StakingModuleTag;
  record: EarnRecord;
}

/** A transaction or profit of a product. */
export const RecordRow = ({ tag, record }: Props) => {
  const st = useStr();
  const num = useNum();
  const theme = useTheme();
  const { hide } = useAmountFormatters();
  // A record without the trial flag counts as the user's own money.
  const { op_type, time, coin, is_trial_fund: isTrial = false, profit_amount: profit, fee } = record;
  const title = recordText(tag, op_type, isTrial);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  // For the additional rows, with the unit inside the text. The main amount passes its unit
  // separately, so there `hide` only receives the sign and the number.
  const amountText = (value: Numeric) => hide(num(value, { precision: 8, coin: name }));
  // Rounded before the comparison below. Otherwise 0.000000004 would count as positive, although
  // no digit of it is displayed.
  const amount = NumberCommonUtils.formatterDecimal(record.amount, 8);
  // Nothing is left after rounding to 8 decimals. Unknown amounts (`NaN`) aren't too small: they read "--".
  const isTooSmall = amount.lessThanOrEqualTo(0);
  // An unknown amount gets no sign, as "--" has no direction.
  const sign = amount.isNaN() ? '' : getInterestPrefix(op_type);
  // Only profit that has been paid is highlighted. All other kinds, including redemptions, have
  // the normal color.
  const color = op_type === 'issue_profit' ? theme.increase : theme.accent;
  // A fee that is missing, zero or unreadable fails the comparison with 0, so it adds no row. For
  // returned trial money, a missing profit becomes `NaN` and not 0, so that it reads as unknown
  // rather than as no profit.
  return (
    <RecordCard
      title={title ? st(title) : ''}
      time={time}
      value={
        isTooSmall ? (
          <CurrencyText text={st('fm_staking_issue_profit_too_small')} />
        ) : (
          <CurrencyText
            // `of` formats like `coin`, but leaves out the unit, which `currency` adds.
            text={hide(withSign(sign, num(amount, { of: name })))}
            currency={name}
            textStyle={{ color }}
          />
        )
      }
    >
      {Number(fee) > 0 && fee && (
        <ParamsList data={[{ title: st('earn_record_fee'), value: amountText(fee) }]} />
      )}
      {isTrial && op_type === 'un-stake' && (
        // Trial money returns to the exchange. The user only gets its profit.
        <ParamsList
          data={[
            { title: st('fsa_trial_fund_back'), value: amountText(amount) },
            {
              title: st('fsa_trial_fund_to_main_account'),
              value: amountText(profit ?? Number.NaN),
            },
          ]}
        />
      )}
    </RecordCard>
  );
};
