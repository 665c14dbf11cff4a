/*
 * Gives a `ButtonRow` the padding of a sheet and passes its other props through; the caller's
 * `style` comes last, so it can override the padding.
 */
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { ButtonRow } from '@/component/button/ButtonRow';
import { Constants } from '@/platform/build/constants';

/** Buttons at the bottom of a sheet. */
export const SheetFooter = ({ style, ...row }: ComponentProps<typeof ButtonRow>) => (
  <ButtonRow {...row} style={[styles.footer, style]} />
);

const styles = StyleSheet.create({
  footer: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: Constants.bottomOffset },
});
