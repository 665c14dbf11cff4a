/*
 * Lists coins as radio options in a sheet. A selection first closes the sheet and then reports the
 * coin exactly as it was passed in, since only the displayed title is shortened.
 */
import { useStr } from '@/base/texts/translate';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

export interface CoinChoice {
  coins: readonly string[];
  chosen: string;
  onChoose: (coin: string) => void;
}

/** Sheet for selecting a coin. The coins can also be bases of perpetuals, such as "BTC.PERP". */
export default function CoinSheet({ coins, chosen, onChoose, onDone }: CoinChoice & { onDone: () => void }) {
  const st = useStr();
  return (
    <SheetFrame title={st('bot_create_choose_coin')} onClose={onDone}>
      <SheetRadioGroup
        data={coins.map((coin) => ({
          type: coin,
          title: SymbolDataProvider.getCoinDisplay(coin.split('.')[0] ?? coin),
        }))}
        defaultType={chosen}
        itemOnPress={({ type }) => {
          // For "BTC.PERP", the title is looked up with "BTC", but `type` and thus `onChoose` keep
          // "BTC.PERP".
          onDone();
          onChoose(type);
        }}
      />
    </SheetFrame>
  );
}
