/*
 * Lays out its children and a tip button in one row.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { TipButton } from '@/component/form/TipButton';

/** Adds a button that explains the early redemption of a deposit. */
export const DepositReturnBeforeDueDateTip = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  return (
    <View style={styles.row}>
      {children}
      <TipButton about={st('earn_fixed_early')} tip={st('bitfinex_fixed_deposit_return_rule')} />
    </View>
  );
};

/**
 * `minHeight` instead of a fixed height lets the row grow when the children wrap or the user
 * enlarges the font.
 */
const styles = StyleSheet.create({ row: { minHeight: 32, flexDirection: 'row', alignItems: 'center' } });
