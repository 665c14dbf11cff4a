import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { named } from '@/network/named';
import { useDualWords } from '../useDualWords';

export const REDEEMDCLOSETYPE = named('redeem', 'close');
export type REDEEMDCLOSETYPE = keyof typeof REDEEMDCLOSETYPE;

interface Props {
  chosen: REDEEMDCLOSETYPE;
  onChoose: (type: REDEEMDCLOSETYPE) => void;
  /** What each of them means, in a line. */
  about: Readonly<Record<REDEEMDCLOSETYPE, string>>;
}

/** Whether a bot ends at once, or with the investment that runs. */
export const RedeemCloseCheckBox = ({ chosen, onChoose, about }: Props) => {
  const { $st } = useDualWords();
  const style = useStyle(styles);
  const titles = { redeem: $st('dual_bot_leave_now'), close: $st('dual_bot_leave_later') };
  return (
    <View role="radiogroup" style={style.choices}>
      {Object.values(REDEEMDCLOSETYPE).map((type) => {
        const isChosen = type === chosen;
        return (
          <TouchableOpacity
            key={type}
            role="radio"
            aria-checked={isChosen}
            onPress={() => onChoose(type)}
            style={[style.choice, isChosen && style.chosen]}
          >
            <View style={style.words}>
              <Text style={style.title}>{titles[type]}</Text>
              <Text style={style.about}>{about[type]}</Text>
            </View>
            <View style={[style.mark, isChosen && style.marked]} />
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  choices: { gap: 8 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: t.divider,
  },
  chosen: { borderColor: t.accent },
  words: { flex: 1, gap: 2 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  about: { fontSize: 12, lineHeight: 16, color: t.secondary },
  mark: { width: 20, height: 20, borderRadius: 10, borderWidth: 1, borderColor: t.secondarySub },
  marked: { borderWidth: 6, borderColor: t.accent },
}));
