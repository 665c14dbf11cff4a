import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useMayBePending } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { amountProblem } from '@/earn/money/amountProblem';
import { earnLockKey } from '@/earn/money/changeEarn';
import { useFMForbidOperation } from '@/earn/money/forbiddenHours';
import { isFull, type Limits } from '@/earn/products/earnKinds';
import type { EarnProduct } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import { AmountField } from '@/wallet/views/AmountField';
import { showSwapSheet } from '@/wallet/views/showSwapSheet';
import { useMoneyAction } from '@/wallet/views/useMoneyAction';
import { readAmount, unclearAmount } from '@/wallet/withdrawal/amount';
import { useCoinWorth } from '@/wallet/worth/coinWorth';

interface Props {
  product: Pick<EarnProduct, 'product_id' | 'coin'>;
  title: string;
  /** Says what will happen with the amount: "Invest 20 USDT". */
  action: (amount: string) => string;
  text: string;
  onChange: (text: string) => void;
  limits: Limits;
  /** All that can be given. */
  most: Numeric;
  hint: string;
  rows: readonly { title: string; value: string | undefined }[];
  onSend: (amount: string) => void;
  onDone: () => void;
  /** Stands above the amount: what it is taken from. */
  head?: ReactNode;
  /** What the change is known by after a lost answer; nothing where none is sent from here. */
  wish?: unknown;
  /** Something in `head` has to be chosen before the amount can be sent. */
  mustChoose?: boolean;
  children?: ReactNode;
}

/** The frame of the sheets that take an amount: what can be given, what follows from it, and one way on. */
export const AmountForm = (props: Props) => {
  const { product, title, action, text, onChange, limits, most, hint, rows, wish, onSend, onDone } = props;
  const st = useStr();
  const num = useNum();
  const lockKey = earnLockKey(product.product_id);
  const isBusy = useBusy(lockKey);
  const mayBeSent = useMayBePending(lockKey, wish);
  const isForbidden = useFMForbidOperation();
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  const amount = readAmount(text);
  const { worthText } = useCoinWorth(product.coin);
  const wrong = () => {
    if (mayBeSent || !text) return undefined;
    return amount === undefined ? unclearAmount(st) : amountProblem({ amount, limits, coin: product.coin });
  };
  const problem = wrong();
  const isSound = amount !== undefined && problem === undefined;
  const { available, min } = limits;
  const isOpen = !isFull(limits);
  const needsMoney = !mayBeSent && isOpen && available && (available.isZero() || available.lessThan(min));
  const money = useMoneyAction(product.coin, {
    isActive: Boolean(needsMoney),
    from: 'earn',
    exchange: showSwapSheet,
  });
  return (
    <SheetFrame
      title={title}
      onClose={onDone}
      actions={[
        needsMoney
          ? money
          : {
              text: isSound ? action(num(amount, { coin })) : title,
              loading: isBusy,
              disabled: !isSound || isForbidden || props.mustChoose,
              onPress: () => isSound && onSend(amount),
            },
      ]}
    >
      <View style={styles.matter}>
        {props.head}
        <AmountField
          label={st('earn_amount')}
          value={text}
          onChange={onChange}
          coin={coin}
          most={Number.isNaN(Number(most)) ? undefined : String(most)}
          problem={problem}
          // Why the way on stays shut, before anything is typed.
          hint={
            limits.isHolding || isOpen
              ? [amount && worthText(amount), hint].filter(Boolean).join(' · ')
              : st('fund_not_sold_out')
          }
        />
        {isForbidden && <HorizontalTips text={st('earn_busy_settling')} />}
        <ParamsList omitEmpty data={rows} />
        {props.children}
      </View>
    </SheetFrame>
  );
};

const styles = StyleSheet.create({ matter: { gap: 12 } });
