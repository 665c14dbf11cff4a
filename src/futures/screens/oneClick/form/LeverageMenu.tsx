/*
 * Lets the user pick a leverage from a drop-down, or type one in a sheet reached through the
 * detail option of the same menu. Both ways end in `onLeverage` with a number; nothing is stored
 * here, so the menu shows a new value once the parent passes it back in `leverage`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector, OPTION_DETAIL_KEY } from '@/component/choice/DropDownSelector';
import { LeverageSelectInput } from '@/component/form/LeverageSelectInput';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { generateLeverageOptions } from '../../order/leverageOptions';

interface LeverageProps {
  leverage: number;
  max: number;
  onLeverage: (leverage: number) => void;
}

const LeverageSheet = ({ leverage, max, onLeverage, onClose }: LeverageProps & { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Kept as text so that the field can be empty while typing. The button asks for `!(… >= 1)`
  // instead of `< 1`, because text that is no number gives NaN, for which both comparisons are
  // false; this way it disables the button too.
  const [typed, setTyped] = useState(String(leverage));
  return (
    <SheetFrame
      title={st('adjust_leverage')}
      onClose={onClose}
      actions={[
        {
          text: st('trade_enter'),
          disabled: !(Number(typed) >= 1),
          onPress: () => {
            onLeverage(Number(typed));
            onClose();
          },
        },
      ]}
    >
      <LeverageSelectInput label={st('futures_leverage')} value={typed} onTextChanged={setTyped} max={max} />
      <Text style={style.text}>{st('change_leverage_what_content')}</Text>
    </SheetFrame>
  );
};

/**
 * The sheet gets the props as they are at this moment. A change of `leverage` or `max` while it is
 * open doesn't reach it.
 */
const openLeverageSheet = (props: LeverageProps) => {
  const close = openSheet(<LeverageSheet {...props} onClose={() => close()} />, [340]);
};

/** The leverage of the next position: others keep theirs. */
export const LeverageMenu = (props: LeverageProps) => {
  // `props` is kept whole because the sheet needs all of it.
  const { leverage, max, onLeverage } = props;
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.part}>
      <DropDownSelector
        label={`${st('futures_leverage')}: ${leverage}x`}
        options={generateLeverageOptions(max, leverage, st)}
        onSelect={({ value }) =>
          value === OPTION_DETAIL_KEY ? openLeverageSheet(props) : onLeverage(Number(value))
        }
      >
        <Text style={style.leverage}>{`${leverage}x`}</Text>
      </DropDownSelector>
    </View>
  );
};

const styles = createStyles((t) => ({
  part: { flex: 1, flexDirection: 'row', justifyContent: 'center', borderRadius: 8, backgroundColor: t.fill },
  leverage: { fontSize: 12, lineHeight: 16, fontWeight: '600', color: t.accent },
  text: { marginTop: 16, fontSize: 14, lineHeight: 20, color: t.secondary },
}));
