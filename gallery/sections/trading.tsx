/*
 * Shows the trade button in its plain and error looks, and the dotted label with default and with
 * given colours. The press handlers are empty, so nothing on the page changes.
 */
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import { TradeButton } from '@/component/spare/TradeButton';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { Example, Examples } from '../GalleryPage';

export default function Trading() {
  const theme = useTheme();
  // `textStyle` gets a copy of `font.body`, so changing that object can't alter the shared font
  // style.
  return (
    <Examples>
      <Example name="TradeButton">
        <TradeButton text="Create the bot" onPress={() => {}} />
        <TradeButton text="At least 10 USDT are needed" onPress={() => {}} isError />
      </Example>
      <Example name="DottedUnderlineText">
        <DottedUnderlineText value="Liquidation price" onPress={() => {}} />
        <DottedUnderlineText
          value="Liquidation price"
          onPress={() => {}}
          textColor={theme.accent}
          dotColor={theme.accent}
          textStyle={{ ...font.body }}
        />
      </Example>
    </Examples>
  );
}
