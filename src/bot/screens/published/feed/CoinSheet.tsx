/*
 * Lists a bot's coins in a sheet and highlights the chosen one; the caller keeps the choice and
 * the sheet's visibility.
 */
import { useStr } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ReminderTypeSelectView } from '@/market/views/reminders/ReminderTypeSelectView';

interface Props {
  coins: readonly string[];
  chosen: string;
  onChoose: (coin: string) => void;
  onDone: () => void;
}

/** Of which of a bot's coins the signals are shown. */
export default function CoinSheet({ coins, chosen, onChoose, onDone }: Props) {
  const st = useStr();
  return (
    <SheetFrame title={st('bot_create_choose_coin')} keyboardShouldPersistTaps="handled" onClose={onDone}>
      <ReminderTypeSelectView
        items={coins.map((coin) => ({ title: coinName(coin), isHighLight: coin === chosen }))}
        onItemPress={(index) => {
          // Closes the sheet before it passes on the choice. `items` has the order of `coins`, so
          // the index fits both; an index outside the list keeps the current coin.
          onDone();
          onChoose(coins[index] ?? chosen);
        }}
      />
    </SheetFrame>
  );
}
