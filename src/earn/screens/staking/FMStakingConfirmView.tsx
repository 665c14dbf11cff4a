import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { CheckBoxItem } from '@/component/choice/CheckBoxItem';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { earnLockKey } from '@/earn/money/changeEarn';
import { invest } from '@/earn/money/invest';
import { earnKinds } from '@/earn/products/earnKinds';
import { maxRedemptionFee } from '@/earn/products/redemptionFees';
import { useCoinFormatters } from '@/earn/screens/composite/useCoinFormatters';
import { FixedTerms } from '@/earn/screens/fixed/FixedTerms';
import { useLatestProduct, useDisplayedProduct } from '@/earn/screens/product/useLatestProduct';
import { expectedInterest } from '@/earn/staking/expectedInterest';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { percentText } from '@/earn/views/percentText';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Numeric } from '@/network/number/SafeDecimal';
import { reportStaking } from './reportStaking';
import { termTexts } from './termTexts';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  amount: string;
  /** Initially, the investment is renewed at the end of each term. */
  repeat: boolean;
  /** Called with the user's choice, for the next time that the sheet opens. */
  onRepeat: (repeat: boolean) => void;
  /** Called when the investment was accepted, or may have been, after `onDone` has closed this sheet. */
  onConfirmed: () => void;
  onDone: () => void;
}

/** Confirms an investment with a term: the end of the term, the interest, and the fee for early redemption. */
export default function FMStakingConfirmView({ tag, amount, onConfirmed, onDone, ...props }: Props) {
  const product = useLatestProduct(tag, props.product);
  // Returns the product that the user could read before the tap, to reject the investment if its terms have changed since.
  const getDisplayedProduct = useDisplayedProduct(product);
  const { st, num, coin, maxFeeText } = useCoinFormatters(product.coin);
  const formatAmount = (value: Numeric) => num(value, { precision: 8, coin });
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const [repeat, setRepeat] = useState(props.repeat);
  const [isAgreed, setAgreed] = useState(false);
  const isBusy = useBusy(earnLockKey(product.product_id));
  const { lock_days: days } = product;
  const time = now();
  const { yearlyRate, unlockTimeOf, isLent, investLabel } = earnKinds[tag];
  const rate = yearlyRate(product);
  const interest = expectedInterest(product, amount, time);
  // The fee is highest directly after the investment.
  const maxFee = maxRedemptionFee(product, amount, { lastInvested: time, now: time });
  const texts = termTexts(tag);
  const send = async () => {
    reportStaking(tag, 'invest');
    const outcome = await invest({
      tag,
      displayedProduct: getDisplayedProduct(),
      lines: [{ product, amount }],
      repeat,
    });
    if (!mayHaveSucceeded(outcome)) return;
    onDone();
    onConfirmed();
  };
  return (
    <SheetFrame
      title={days > 0 ? st('earn_lock_title', { amount: formatAmount(amount), days }) : formatAmount(amount)}
      onClose={onDone}
      actions={[
        { text: st('button_cancel'), onPress: onDone },
        {
          text: st(investLabel),
          loading: isBusy,
          // The user must accept the terms, and know the length of the term.
          disabled: !isAgreed || Number.isNaN(days),
          onPress: () => void send(),
        },
      ]}
    >
      <View style={style.matter}>
        <HorizontalTips
          text={st(repeat ? 'earn_term_repeated' : 'earn_term_until', {
            // Only kinds with `unlockTimeOf` open this sheet.
            date: date(unlockTimeOf?.(product, time) ?? time),
          })}
        />
        <ParamsList
          omitEmpty
          data={[
            {
              title: st('flexible_apr'),
              value: rate && percentText(rate, num),
            },
            {
              title: st('earn_expected_interest'),
              value: interest ? formatAmount(interest) : '--',
              tone: interest?.greaterThan(0) ? 'rise' : undefined,
            },
            { title: st('earn_redeem_fee'), value: maxFeeText(maxFee) },
          ]}
        />
        <View style={style.row}>
          <Text style={style.label}>{st(texts.repeat)}</Text>
          <VelkorSwitch
            aria-label={st(texts.repeat)}
            value={repeat}
            onValueChange={(isOn) => {
              setRepeat(isOn);
              props.onRepeat(isOn);
            }}
          />
        </View>
        {isLent ? (
          <FixedTerms isAgreed={isAgreed} onAgree={setAgreed} />
        ) : (
          <CheckBoxItem
            title={st('earn_lock_agree')}
            checkState={isAgreed}
            onCheck={setAgreed}
            style={{ marginTop: 8 }}
          />
        )}
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  matter: { gap: 4 },
  row: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  label: { flexShrink: 1, ...font.body, color: t.accentSub },
}));
