/*
 * Offers a switch that reveals a row with the sellable balance of the base coin. Pressing the row
 * opens the conversion sheet on the sell side of the pair, and the sheet's result goes straight to
 * the caller through `onReceived`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { LinkRow } from '@/component/row/LinkRow';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';

interface Props {
  base: string;
  quote: string;
  /** Called with the received amount of the quote coin. */
  onReceived: (amount: string) => void;
}

/** Converts the base coin of a bot's pair into its quote coin, so that it can be invested. */
export const ConvertCoinNotice = ({ base, quote, onReceived }: Props) => {
  const st = useStr();
  const num = useNum();
  // Starts off, so the sheet can be reached only after the user turns the switch on.
  const [isOn, setOn] = useState(false);
  const symbol = useSymbol(base, quote);
  const { baseAvailable, isLoading } = useAvailableBalance(isOn, base, quote);
  // Without a pair there is nothing to sell. The return stays below the hooks, which must run in
  // the same order on every render.
  if (!symbol) return null;
  const { baseDisplay: coin, amount: precision } = symbol;
  return (
    <View>
      <NamedSwitch title={st('bot_money_convert_first', { coin })} value={isOn} onChange={setOn} />
      {isOn && (
        <LinkRow
          role="button"
          text={st('swap_title')}
          value={num(isLoading ? undefined : baseAvailable, { precision, coin, rounding: 'floor' })}
          onPress={() => showConversionSheet({ symbol, side: 'sell', onConverted: onReceived })}
        />
      )}
    </View>
  );
};
