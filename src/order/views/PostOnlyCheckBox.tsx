/*
 * Renders a labelled checkbox with a tip button beside it. It keeps no state: the caller gets
 * changes through `onChange` and has to pass the new value back as `checked`.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { TipButton } from '@/component/form/TipButton';

interface Props {
  checked: boolean;
  onChange: (isPostOnly: boolean) => void;
}

/** For limit orders: lets them only wait in the order book, and never trade at once. */
export const PostOnlyCheckBox = ({ checked, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <CheckBox label={st('trade_post_only')} checked={checked} onPress={onChange} />
      <TipButton about={st('trade_post_only')} tip={st('order_post_only_about')} />
    </View>
  );
};

/**
 * The height is fixed, so a larger label doesn't make the row grow.
 */
const styles = createStyles(() => ({ row: { height: 20, flexDirection: 'row', alignItems: 'center' } }));
