import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormField } from '@/component/form/FormField';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useSymbolAll } from '@/market/catalogue/useSymbols';

interface Props {
  coin: string;
  onChoose: (coin: string) => void;
}

/** Limits the list. Users find other coins by typing. */
const maxCoins = 30;

/** Lists all spot coins, to select one that the user has traded: a question before the authenticator is reset. */
export const CoinSheet = ({ coin, onChoose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { symbols } = useSymbolAll().spotSymbolData;
  const [text, setText] = useState('');
  const query = text.trim().toUpperCase();
  const spotCoins = [...new Set(symbols.map(({ base }) => base))];
  // Accept any input while the list of coins is missing.
  const inputAsCoin = query ? [query] : [];
  // Coins that start with the entered text come first.
  const coins = (spotCoins.length ? spotCoins : inputAsCoin)
    .filter((base) => base.includes(query))
    .toSorted((a, b) => a.indexOf(query) - b.indexOf(query) || a.localeCompare(b))
    .slice(0, maxCoins);
  return (
    <SheetContentWrap
      title={st('reset_coin')}
      keyboardShouldPersistTaps="handled"
      content={
        <View>
          <FormField
            label={st('reset_coin_search')}
            autoCapitalize="characters"
            autoComplete="off"
            value={text}
            onChange={setText}
          />
          <View role="radiogroup" aria-label={st('reset_coin')}>
            {coins.map((base) => (
              <CheckItemView
                key={base}
                data={{ id: base }}
                checked={base === coin}
                onPress={() => onChoose(base)}
              />
            ))}
          </View>
          {!coins.length && <Text style={style.none}>{st('reset_coin_none')}</Text>}
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  none: { paddingVertical: 16, ...font.body, color: t.secondary },
}));
