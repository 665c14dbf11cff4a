import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useTooltipSheet } from '@/component/alert/sheetAlerts';
import { DropDownSelector, OPTION_DETAIL_KEY } from '@/component/choice/DropDownSelector';
import { LeverageSelectInput } from '@/component/form/LeverageSelectInput';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { GetAppPreferences, SetAppPreferences } from '@/trade_api/choices/appPreferences';
import { generateLeverageOptions } from '../byHand/leverageOptions';

interface LeverageProps {
  leverage: number;
  max: number;
  onLeverage: (leverage: number) => void;
}

const LeverageSheet = ({ leverage, max, onLeverage, onClose }: LeverageProps & { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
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

const openLeverageSheet = (props: LeverageProps) => {
  const close = openSheet(<LeverageSheet {...props} onClose={() => close()} />, [340]);
};

/** Explains leverage to who changes it for the first time. */
const useLeverageConfirm = () => {
  const st = useStr();
  const { present } = useTooltipSheet({
    title: st('change_leverage_what_title'),
    content: st('change_leverage_what_content'),
    conformText: st('got_it_title'),
    snapPoints: [280],
  });
  return () => {
    if (GetAppPreferences('showLeverageConfirm')) return;
    SetAppPreferences('showLeverageConfirm', true);
    present();
  };
};

/** The leverage of the next position: others keep theirs. */
export const LeverageMenu = (props: LeverageProps) => {
  const { leverage, max, onLeverage } = props;
  const st = useStr();
  const style = useStyle(styles);
  const explainOnce = useLeverageConfirm();
  return (
    <View style={style.part}>
      <DropDownSelector
        label={`${st('futures_leverage')}: ${leverage}x`}
        options={generateLeverageOptions(max, leverage, st)}
        onSelect={({ value }) => {
          // Its sheet explains it, too.
          if (value === OPTION_DETAIL_KEY) return openLeverageSheet(props);
          onLeverage(Number(value));
          explainOnce();
        }}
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
