/*
 * Lets the user choose a coin, an amount of it and the terms, shows what the loan would cost, and
 * requests it. Each render goes the same way: the typed text is parsed, checked against the limits
 * of the product and the balance, and passed to `calculateLoan` only if it is valid. The resulting
 * `loan` controls the button, which stays disabled without it. Since offers can change while the
 * form is open, `send` doesn't use the terms of the latest render but those that `useSettledValue`
 * confirms.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { useSettledValue } from '@/change/useSettledValue';
import { CheckBox } from '@/component/choice/CheckBox';
import { FormError } from '@/component/form/FormError';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { loanDedupeKeyOf, newLoanLockKey, takeLoan } from '@/earn/lending/takeLoan';
import { amountProblem } from '@/earn/money/amountProblem';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { AmountField } from '@/wallet/views/AmountField';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';
import { calculateLoan } from './calculateLoan';
import { LoanTermChoices, pillsStyle } from './LoanTermChoices';
import { useLoanTexts } from './loanTexts';
import { useLoanTerms } from './useLoanTerms';

interface FormProps {
  /**
   * The first one is preselected. The sheet renders this form only with at least one coin.
   */
  coins: readonly string[];
  /**
   * Called when the user closes the sheet, and after a request that may have succeeded.
   */
  onDone: () => void;
}

/** Form for the collateral and the terms of a loan. */
export const TakeLoanForm = ({ coins, onDone }: FormProps) => {
  const { st, nameOf, exactAmount, price: priceText, rate, fullDate } = useLoanTexts();
  const num = useNum();
  const style = useStyle(styles);
  const [coin, setCoin] = useState(coins[0] ?? '');
  const terms = useLoanTerms(coin);
  // `product`: the selected term in days, with its interest rate. `rule`: the selected ratio between the loan and the value of its
  // collateral.
  const { products, product, rule, offersQuery } = terms;
  // The raw text is kept, not the parsed amount, so that the field can show an invalid entry along
  // with its error.
  const [typedText, setTypedText] = useState('');
  const [isAutoRepaid, setAutoRepaid] = useState(true);
  const isBusy = useBusy(newLoanLockKey);
  // The spot account, despite the name.
  const available = useTransferableAmount('BOT_ACCOUNT', coin);
  /** The collateral. */
  const amount = parseTypedAmount(typedText);
  // Whether the same loan was requested before, and the response was lost. The request can already have reduced the balance, so the
  // amount isn't checked again: the user must be able to repeat it.
  const mayHaveBeenSent = useBusyOrUnanswered(
    newLoanLockKey,
    loanDedupeKeyOf({ product, rule, amount, isAutoRepaid }),
  );
  // Text of the error below the field. Undefined doesn't prove that the amount is valid: it also
  // stands for an empty field, for terms that aren't there yet, and for a request that may have
  // been sent already.
  const problemOf = () => {
    if (mayHaveBeenSent || !typedText || !product) return undefined;
    if (amount === undefined) return st('withdraw_amount_invalid', { example: num('12.5') });
    // A limit that the product omits doesn't restrict the amount.
    const { min_amount = 0, max_amount = Infinity } = product;
    const limits = {
      min: new SafeDecimal(min_amount),
      max: new SafeDecimal(max_amount),
      available: available === undefined ? undefined : new SafeDecimal(available),
    };
    return amountProblem({ amount, limits, coin });
  };
  const problem = problemOf();
  // An unknown balance blocks even the repetition of a lost request. Without a product this can
  // still be true, but `calculateLoan` then returns no loan, so the button stays disabled.
  const isValid = amount !== undefined && problem === undefined && available !== undefined;
  // Without a product, `days` is undefined. The end of the term is then calculated as NaN, which
  // `fullDate` shows as "--".
  const { quote, apr, term_days: days } = product ?? {};
  // Example: 0.01 of a coin at a price of 60000 with a `loan_ratio` of 0.65 gives a loan of 390.
  // With an `apr` of 0.0365, a day costs 0.0001 of that, so 30 days cost 1.17. With a
  // `closeout_ratio` of 0.8, the closeout price is 60000 × 0.65 × 1.0001 / 0.8, rounded to
  // 48754.9. That price doesn't depend on the collateral, so it already shows while the field is
  // empty.
  const { loan, interest, closeoutPrice } = calculateLoan({
    product,
    rule,
    collateral: isValid ? amount : undefined,
  });
  // The offers are polled, and can change just before a tap. This returns the terms whose figures the user has read.
  const getConfirmedTerms = useSettledValue(
    { product, rule },
    {
      displayedText: loan && [loan, interest, closeoutPrice].join(' '),
      userInput: [terms.selectedId, terms.selectedMode, typedText].join(' '),
    },
  );
  const send = async () => {
    const confirmed = getConfirmedTerms();
    // The confirmed terms are checked separately, as they can differ from those of this render.
    // Checking `mode` here also narrows its type, which is why it is put back into the rule below.
    if (!isValid || !confirmed.product || !confirmed.rule?.mode) return;
    const { mode } = confirmed.rule;
    const outcome = await takeLoan({
      product: confirmed.product,
      rule: { ...confirmed.rule, mode },
      amount,
      isAutoRepaid,
    });
    // An unknown outcome closes the form too. After a definite failure it stays open with the
    // user's input.
    if (mayHaveSucceeded(outcome)) onDone();
  };
  // Offers that are already there stay visible if a later poll fails: the loading, error and empty
  // views only appear without products.
  return (
    <SheetFrame
      title={st('structured_lend_new')}
      onClose={onDone}
      actions={[
        {
          text: loan
            ? st('structured_lend_borrow_amount', { amount: exactAmount(loan, quote) })
            : st('structured_lend_new'),
          loading: isBusy,
          disabled: !loan,
          onPress: () => void send(),
        },
      ]}
    >
      <View style={{ gap: 12 }}>
        <ChoicePills
          choices={coins.map((key) => ({ key, title: nameOf(key) }))}
          chosen={coin}
          onChoose={(newCoin) => {
            // The typed text is cleared because it counted units of the previous coin. The term
            // and the ratio survive the switch despite the reset: a test in `loans.test.tsx`
            // expects 30 days and 85% to be still selected for another coin.
            setCoin(newCoin);
            terms.resetTerms();
            setTypedText('');
          }}
          style={pillsStyle}
        />
        {!products.length &&
          (offersQuery.isLoading || offersQuery.error ? (
            <PageLoadingOrError query={offersQuery} skeleton={<LoadingView size={24} />} />
          ) : (
            <EmptyComponent text={st('earn_list_none')} />
          ))}
        {products.length > 0 && (
          <>
            <AmountField
              label={st('structured_lend_pledged')}
              value={typedText}
              onChange={setTypedText}
              coin={nameOf(coin)}
              maxAmount={available === undefined ? undefined : String(available)}
              problem={problem}
              hint={st('earn_available', {
                amount: exactAmount(available === undefined ? undefined : String(available), coin),
              })}
            />
            <LoanTermChoices terms={terms} />
            <ParamsList
              data={[
                { title: st('structured_lend_rate'), value: rate(apr) },
                { title: st('structured_lend_interest'), value: exactAmount(interest, quote, 'up') },
                { title: st('structured_lend_ends'), value: fullDate(now() + (days ?? Number.NaN) * day) },
                { title: st('structured_lend_closeout_price'), value: priceText(closeoutPrice) },
              ]}
            />
            <CheckBox
              checked={isAutoRepaid}
              onPress={setAutoRepaid}
              label={st('structured_lend_pay_by_itself')}
            />
            <Text style={style.note}>
              {`${st('structured_lend_price_sale', { coin: nameOf(coin) })} ${st('structured_lend_late', { coin: nameOf(coin) })}`}
            </Text>
            {isValid && !loan && <FormError text={st('error_code_FIGURE_UNKNOWN')} />}
          </>
        )}
      </View>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({ note: { ...font.label, color: t.secondary } }));
