/*
 * Shows the status of a trade on one line, with the words taken from `status` and the colour from
 * `side`. The children are part of the same text, so they are truncated along with it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import type { WalletTrade } from '@/onchain/records/traders';

/**
 * Partial on purpose of the lookup below: a status without an entry is shown as "--".
 */
const names: Partial<Record<WalletTrade['status'], PlainMessageId>> = {
  ape_in: 'trade_wallet_degen_ape_in',
  buy_more: 'trade_wallet_degen_buy_more',
  sell: 'trade_wallet_degen_sell',
  sell_all: 'trade_wallet_degen_sell_all',
};

interface Props {
  trade: Pick<WalletTrade, 'side' | 'status'>;
  /** Shown after the status. */
  children?: ReactNode;
}

/** Type of a trade, such as a first purchase. */
export const TradeStatus = ({ trade: { side, status }, children }: Props) => {
  const st = useStr();
  // The theme's colours are renamed to the values of `side`, which then picks one by key. A new
  // side needs a colour here.
  const { increase: buy, decrease: sell, secondary: unknown } = useTheme();
  const name = names[status];
  return (
    <Text numberOfLines={1} style={[styles.status, { color: { buy, sell, unknown }[side] }]}>
      {name ? st(name) : '--'}
      {children}
    </Text>
  );
};

const styles = StyleSheet.create({ status: { ...font.label, fontWeight: '600' } });
