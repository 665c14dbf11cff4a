/*
 * Lets the user pick one of the given coins in a sheet, showing display names but taking and
 * returning the values from `coins`.
 */
import { useStr } from '@/base/texts/translate';
import { SheetRadioGroup } from '@/component/choice/ChoiceList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

interface Props {
  coins: readonly string[];
  chosen: string;
  onChoose: (coin: string) => void;
  onDone: () => void;
}

export default function CoinSelectSheet({ coins, chosen, onChoose, onDone }: Props) {
  const st = useStr();
  return (
    <SheetFrame title={st('bot_create_choose_coin')} onClose={onDone}>
      <SheetRadioGroup
        data={coins.map((coin) => ({ type: coin, title: SymbolDataProvider.getCoinDisplay(coin) }))}
        defaultType={chosen}
        itemOnPress={({ type }) => {
          // The sheet is closed before the choice is reported. Closing it through the frame calls
          // only `onDone`, so the earlier choice stays.
          onDone();
          onChoose(type);
        }}
      />
    </SheetFrame>
  );
}
