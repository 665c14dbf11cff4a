import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { ParamsList } from '@/component/row/ParamsList';
import { exitsOf, partExitsOf } from '@/futures/exits/displayedExits';
import { exitModes } from '@/futures/exits/exitModes';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';

interface Props {
  order: OneClickOrder;
  /** The whole position is closed, not only a part of it. */
  isWhole: boolean;
  removesPartExits: boolean;
  setRemovesPartExits: (removes: boolean) => void;
}

/**
 * Lists the exits (take-profits and stop-losses) that end with the whole position. If only a part is closed, lists those that close
 * a fixed quantity instead: they stay, and could close too much of the rest, so the user can remove them.
 */
export const AffectedExits = ({ order, isWhole, removesPartExits, setRemovesPartExits }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { displayedPair, coin } = useOneClickPair(order);
  const exitText = useExitText(displayedPair, coin);
  const affected = isWhole ? exitsOf(order) : partExitsOf(order);
  if (!affected.length) return null;
  return (
    <View>
      {isWhole ? (
        <Text style={style.caption}>{st('one_click_close_exits')}</Text>
      ) : (
        <CheckBox
          label={st('one_click_close_parts')}
          checked={removesPartExits}
          onPress={setRemovesPartExits}
          style={style.checkbox}
        />
      )}
      <ParamsList
        data={affected.map((exit) => ({
          title: st(exitModes[exit.mode].title),
          value: exit.quantity
            ? `${exitText(exit)} · ${num(exit.quantity)} ${displayedPair.baseDisplay}`
            : exitText(exit),
        }))}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  caption: { ...font.label, color: t.secondary },
  checkbox: { minHeight: 32 },
}));
