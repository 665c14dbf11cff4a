import { useState } from 'react';
import { Text } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { AlertIfUserNeedSubmitText } from '@/component/alert/AlertIfUserNeedSubmitText';
import { useRxCheckableModal } from '@/component/alert/useRxCheckableModal';
import { TradeButton } from '@/component/button/TradeButton';
import { VButton } from '@/component/button/VButton';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { Example, Examples } from '../GalleryPage';

export default function Trading() {
  const theme = useTheme();
  const st = useStr();
  const [answer, setAnswer] = useState('');
  const { modalView, alertModal } = useRxCheckableModal({
    title: 'Change the leverage?',
    content: 'At 50x a move of 2% against you ends the position.',
    conformText: 'Use 50x',
  });
  const notice = useRxCheckableModal({
    title: 'Estimated liquidation price',
    content: 'At this price the position is closed.',
    conformText: 'Got it',
    showCancel: false,
    checkable: false,
  });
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
          textStyle={{ fontSize: 14, lineHeight: 20 }}
        />
      </Example>
      <Example name="useRxCheckableModal">
        <VButton text="Ask" onPress={() => alertModal().subscribe((isYes) => setAnswer(String(isYes)))} />
        <VButton text="Tell" onPress={() => notice.alertModal().subscribe()} />
        {modalView}
        {notice.modalView}
      </Example>
      <Example name="AlertIfUserNeedSubmitText">
        <VButton
          text="Order as an expert"
          onPress={() =>
            AlertIfUserNeedSubmitText(st, theme, true).subscribe((note) => setAnswer(note ?? 'no note'))
          }
        />
      </Example>
      <Text style={{ color: theme.accent }}>Answer: {answer}</Text>
    </Examples>
  );
}
