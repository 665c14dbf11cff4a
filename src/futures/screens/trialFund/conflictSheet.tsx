/*
 * Asks the user to confirm that a new trial fund replaces the current one, showing both amounts
 * and the own balance that the new one requires. `askForReplacement` puts `ConflictSheet` into a
 * sheet and resolves with true for the confirming button. Cancelling, or closing the sheet in
 * another way, counts as false, so a fund isn't given up by accident.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import { useState } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { RewardCoupon } from '@/futures/trialFund/TrialFundAPI';
import { calculateRequiredAmount } from '@/futures/trialFund/trialRules';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Conflict {
  /** Current trial funds, which the exchange has lent to the user. They would be lost. */
  lostAmount: string;
  /** The coupon that the user is redeeming, for a new trial fund. */
  coupon: RewardCoupon;
}

/**
 * What the caller knows comes from `Conflict`; the two callbacks are added by `askForReplacement`,
 * and each of them answers the question.
 */
interface Props extends Conflict {
  /**
   * Serves both the cancel button and the frame's close control.
   */
  onCancel: () => void;
  onConfirm: () => void;
}

const ConflictSheet = ({ lostAmount, coupon, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Kept as the typed text, since a half-typed number such as '10.' must survive in the field. It
  // is compared as a number further down.
  const [enteredAmount, setEnteredAmount] = useState('');
  // Cut to the two decimals that the field accepts, as a longer amount could not be typed.
  // '10.009' becomes 10, so '10' confirms it; '0.004' becomes 0, and then no entry is asked for.
  const displayedAmount = new SafeDecimal(lostAmount).toDecimalPlaces(2, SafeDecimal.ROUND_DOWN);
  /** The user must enter the amount to confirm, unless it is zero or unknown. */
  const mustEnterAmount = displayedAmount.greaterThan(0);
  // Both cards use this, so the amounts to compare have the same format. `extraRows` is for the
  // new fund, which also states its requirement.
  const card = (title: string, amount: string, extraRows: { title: string; value: string }[] = []) => (
    <View style={style.card}>
      <ParamsList data={[{ title, value: num(amount, { precision: 2, coin: 'USDT' }) }, ...extraRows]} />
    </View>
  );
  // The confirming button checks for an empty field first, so `equals` isn't called with an empty
  // text. With 10 to be lost, '' and '1' leave the button disabled, while '10' and '10.00' both
  // enable it, because the values and not the texts are compared.
  return (
    <SheetFrame
      title={st('trial_conflict_title')}
      onClose={onCancel}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: st('trial_conflict_yes'),
          onPress: onConfirm,
          disabled: mustEnterAmount && !(enteredAmount && displayedAmount.equals(enteredAmount)),
        },
      ]}
    >
      <View style={style.content}>
        <HorizontalTips text={st('trial_replaces')} />
        {card(st('trial_conflict_now'), lostAmount)}
        <ArrowDown size={20} color={secondary} style={style.arrow} />
        {card(st('trial_conflict_then'), coupon.reward_usdt, [
          // Minimum own balance for redeeming the coupon.
          { title: st('trial_own_title'), value: num(calculateRequiredAmount(coupon), { coin: 'USDT' }) },
        ])}
        {mustEnterAmount && (
          <TradeInputV2
            label={st('trial_conflict_enter')}
            value={enteredAmount}
            onTextChanged={setEnteredAmount}
            precision={2}
            suffix="USDT"
          />
        )}
      </View>
    </SheetFrame>
  );
};

/** Asks whether trial funds with other terms may replace the current ones. */
export const askForReplacement = (conflict: Conflict) =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith }) => (
      <ConflictSheet {...conflict} onCancel={answerWith(false)} onConfirm={answerWith(true)} />
    ),
    { answerIfClosed: false },
  );

const styles = createStyles((t) => ({
  content: { gap: 12 },
  card: { paddingHorizontal: 12, paddingVertical: 4, borderRadius: corner.card, backgroundColor: t.fill },
  arrow: { alignSelf: 'center' },
}));
