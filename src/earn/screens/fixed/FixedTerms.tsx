/*
 * Stacks the caption on early redemption, with its tip, above the consent checkbox. It keeps no
 * state: the caller owns `isAgreed` and changes it in `onAgree`. Its props are those of
 * `FixedConsent`, so a prop added there is accepted and passed on here.
 */
import type { ComponentProps } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DepositReturnBeforeDueDateTip } from './DepositReturnBeforeDueDateTip';
import { FixedConsent } from './FixedConsent';

/** Rules of fixed deposits, which the user accepts with each deposit. */
export const FixedTerms = (consent: ComponentProps<typeof FixedConsent>) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View>
      <DepositReturnBeforeDueDateTip>
        <Text style={style.label}>{st('earn_fixed_early')}</Text>
      </DepositReturnBeforeDueDateTip>
      <FixedConsent {...consent} />
    </View>
  );
};

const styles = createStyles((t) => ({
  label: { ...font.body, color: t.accentSub },
}));
