/*
 * Builds the sheets that answer a refused card purchase, each with a single button to acknowledge
 * it. Both hooks return a function, so that code outside rendering, such as the error handling in
 * `useChooseCard`, can open a sheet later. That function hands `CryptoConfirm` to `showDialog`,
 * whose callbacks connect the button to the open dialog.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { CardLimits } from '@/wallet/cardPurchase/cardService';
import { fiatPrecision } from '@/wallet/cardPurchase/purchaseAmount';

interface Props {
  title: string;
  /**
   * `CryptoConfirm` closes nothing itself, so both hooks pass a callback obtained from
   * `showDialog` here.
   */
  onConfirm: () => void;
  children: ReactNode;
}

/** Notice that the user has to confirm. */
export const CryptoConfirm = ({ title, onConfirm, children }: Props) => {
  const st = useStr();
  return (
    <SheetFrame title={title} actions={[{ text: st('got_it_title'), onPress: onConfirm }]}>
      {children}
    </SheetFrame>
  );
};

/** Returns a function that explains why cards can't be used. `onConfirm` is called when the user closes it with the button. */
export const useForbidBuyForKycNotice = () => {
  const st = useStr();
  // The default does nothing, for callers such as `useChooseCard` that pass only the text.
  return (text: string, onConfirm: () => void = () => {}) =>
    showDialog(presentInSheet(), ({ answerWith }) => (
      <CryptoConfirm title={st('express_reminder')} onConfirm={answerWith(onConfirm)}>
        {text}
      </CryptoConfirm>
    ));
};

const Limits = ({ limits }: { limits: CardLimits }) => {
  const st = useStr();
  const num = useNum();
  // Tests for undefined, not for a falsy value: a missing limit becomes '--', while an amount of
  // '0' is still formatted as a number.
  const show = (amount: string | undefined) =>
    amount === undefined ? '--' : num(amount, { precision: fiatPrecision, pad: true, coin: limits.fiat });
  return (
    <ParamsList
      data={[
        { title: st('quick_buy_crypto_limit_once'), value: `${show(limits.min)} – ${show(limits.max)}` },
        { title: st('quick_buy_crypto_limit_day'), value: show(limits.daily) },
        { title: st('quick_buy_crypto_limit_used'), value: show(limits.dailyUsed) },
      ]}
    />
  );
};

const Withdrawals = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {st('quick_buy_crypto_withdraw_title')}
      </Text>
      <Text style={style.text}>{st('quick_buy_crypto_withdraw_tip')}</Text>
    </View>
  );
};

/** Shows the limits of card purchases, and when bought coins can be withdrawn. */
export const useAmountLimitNotice = () => {
  const st = useStr();
  // The limits come with the call, so an open sheet keeps the values it was opened with.
  return (limits: CardLimits) =>
    showDialog(presentInSheet(), ({ close }) => (
      <CryptoConfirm title={st('quick_buy_crypto_limits')} onConfirm={close}>
        <Limits limits={limits} />
        <Withdrawals />
      </CryptoConfirm>
    ));
};

/**
 * Can stand below `Withdrawals`, which reads it only when rendering, after the module has been
 * evaluated.
 */
const styles = createStyles((t) => ({
  section: { marginTop: 16, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
}));
