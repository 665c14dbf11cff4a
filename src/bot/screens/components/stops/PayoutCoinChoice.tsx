import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { StopSellModel } from '@/bot/terms';
import { Options } from '@/component/choice/Options';

interface Props {
  /** The bot's own coin. */
  coin: string;
  /** Undefined if unknown: the stop then keeps the bot's current setting. */
  chosen?: StopSellModel;
  onChoose: (sellModel: StopSellModel) => void;
}

/** Selects the coin that the user gets when the stop has ended the bot: the bot's own coin, or dollars. */
export const PayoutCoinChoice = ({ coin: ownCoin, chosen, onChoose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <>
      <Text style={style.label}>{st('grid_close_select_coin')}</Text>
      <Options
        chosen={chosen ?? null}
        onChoose={onChoose}
        options={[
          { key: StopSellModel.TO_QUOTE, coin: ownCoin },
          { key: StopSellModel.TO_USDT, coin: 'USDT' },
        ].map(({ key, coin }) => ({
          key,
          // The text is "{number} {coin}"; only the coin is needed here.
          title: st('dual_polyline_convert_text', { number: '', coin }).trim(),
          text: st('tp_sl_close_select_coin_subtitle', { coin }),
        }))}
      />
    </>
  );
};

const styles = createStyles((t) => ({
  label: { flexShrink: 1, ...font.body, color: t.accent },
}));
