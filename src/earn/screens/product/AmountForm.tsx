import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { amountProblem } from '@/earn/money/amountProblem';
import { earnLockKey } from '@/earn/money/changeEarn';
import { useFMForbidOperation } from '@/earn/money/forbiddenHours';
import { hasNoCapacity, type Limits } from '@/earn/products/amountLimits';
import type { EarnProduct } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import { AmountField } from '@/wallet/views/AmountField';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';
import { useFundingAction } from '@/wallet/views/useFundingAction';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { useCoinValue } from '@/wallet/worth/coinValue';

interface Props {
  product: Pick<EarnProduct, 'product_id' | 'coin'>;
  title: string;
  /** Text of the main button, such as "Invest 20 USDT". */
  action: (amount: string) => string;
  /** Typed text of the amount field. */
  text: string;
  onChange: (text: string) => void;
  limits: Limits;
  /** Amount that the "All" button fills in. */
  maxAmount: Numeric;
  /** Text below the amount, such as the available balance. */
  hint: string;
  rows: readonly { title: string; value: string | undefined }[];
  onSend: (amount: string) => void;
  onDone: () => void;
  /** Content above the amount. */
  header?: ReactNode;
  /**
   * Identifies the request for the current input. The form finds out by it whether this request was sent already, and its response
   * lost. Undefined if this form sends nothing itself.
   */
  dedupeKey?: unknown;
  /** Disables the button until something is selected in `header`. */
  isSelectionMissing?: boolean;
  /**
   * Most products pay out profits at midnight UTC, and block transactions a minute before and after it. Set this for products
   * without such a pause.
   */
  isNeverPaused?: boolean;
  children?: ReactNode;
}

/**
 * Sheet with an amount field, its validation and one main button, for investing in a product or redeeming from it. The button sends
 * the amount. If the user's balance is too small to invest, it offers ways to get more of the coin instead.
 */
export const AmountForm = (props: Props) => {
  const { product, title, action, text, onChange, limits, maxAmount, hint, rows, dedupeKey, onSend, onDone } =
    props;
  const st = useStr();
  const num = useNum();
  const lockKey = earnLockKey(product.product_id);
  const isBusy = useBusy(lockKey);
  // A request for this amount was sent, and not answered so far. It may already have reduced the balance, so the amount isn't
  // checked again.
  const wasAlreadySent = useBusyOrUnanswered(lockKey, dedupeKey);
  const isPaused = useFMForbidOperation() && !props.isNeverPaused;
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  const amount = parseTypedAmount(text);
  const { approximateValue } = useCoinValue(product.coin);
  const findProblem = () => {
    if (wasAlreadySent || !text) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    return amountProblem({ amount, limits, coin: product.coin });
  };
  const problem = findProblem();
  const isValid = amount !== undefined && problem === undefined;
  const { available, min } = limits;
  const hasCapacity = !hasNoCapacity(limits);
  const isBalanceTooSmall = () => {
    // A product without capacity takes no investments, whatever the balance.
    if (wasAlreadySent || !hasCapacity) return false;
    // Redemptions have no `available`, as they don't need a balance.
    return available !== undefined && (available.isZero() || available.lessThan(min));
  };
  const needsMoney = isBalanceTooSmall();
  const fundingAction = useFundingAction(product.coin, {
    isActive: needsMoney,
    missing: available && min.minus(available),
    from: 'earn',
    openConversion: showConversionSheet,
  });
  const hintText = () => {
    // Only investments need free capacity.
    if (!limits.isRedemption && !hasCapacity) return st('earn_limit_reached');
    return [amount && approximateValue(amount), hint].filter(Boolean).join(' · ');
  };
  return (
    <SheetFrame
      title={title}
      onClose={onDone}
      actions={[
        needsMoney
          ? fundingAction
          : {
              text: isValid ? action(num(amount, { coin })) : title,
              loading: isBusy,
              disabled: !isValid || isPaused || props.isSelectionMissing,
              onPress: () => isValid && onSend(amount),
            },
      ]}
    >
      <View style={styles.matter}>
        {props.header}
        <AmountField
          label={st('earn_amount')}
          value={text}
          onChange={onChange}
          coin={coin}
          // With a `header`, the user starts there.
          hasAutoFocus={!props.header && !needsMoney}
          maxAmount={Number.isNaN(Number(maxAmount)) ? undefined : String(maxAmount)}
          problem={problem}
          hint={hintText()}
        />
        {isPaused && <HorizontalTips text={st('earn_busy_settling')} />}
        <ParamsList omitEmpty data={rows} />
        {props.children}
      </View>
    </SheetFrame>
  );
};

const styles = StyleSheet.create({ matter: { gap: 12 } });
