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

/** More than fit on the screen: whoever looks for another one types. */
const maxShown = 30;

/** One of the coins that are traded here, by the symbol that the account service compares. */
export const CoinSheet = ({ coin, onChoose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { symbols } = useSymbolAll().spotSymbolData;
  const [text, setText] = useState('');
  const wanted = text.trim().toUpperCase();
  // Without the list of coins, the user's word must do.
  const known = symbols.length ? new Set(symbols.map(({ base }) => base)) : wanted ? [wanted] : [];
  const coins = [...known]
    .filter((base) => base.includes(wanted))
    .toSorted((a, b) => a.indexOf(wanted) - b.indexOf(wanted) || a.localeCompare(b))
    .slice(0, maxShown);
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
