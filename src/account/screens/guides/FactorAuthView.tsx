import { useState } from 'react';
import { Text, View } from 'react-native';
import type { SignNavigation } from '@/account/state/signNavigation';
import type { BindAccountTutorialScene, SafeVerifyType } from '@/account/state/useBioBindData';
import { openFactorBinding } from '@/account/views/openFactorBinding';
import type { Translate } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Radio } from '@/component/choice/choiceList';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { report } from '@/network/report/analytics';

interface Props {
  str: Translate;
  /** The factors that the user can add, and what for. */
  bindData: { scene: BindAccountTutorialScene; bindData: { name: string; key: SafeVerifyType }[] };
  navigation?: SignNavigation;
  /** The user goes to add one. */
  onContinue?: () => void;
  onAbort?: () => void;
  /** Asked on the way to a trade. */
  isTrade?: boolean;
  /** Asked before the phone's biometrics are bound. */
  isBiometrics?: boolean;
  titleText: string;
  contentText: string;
}

/** Lets a user whose account has one factor only choose a second one, and leads to adding it. */
export const FactorAuthView = (props: Props) => {
  const { str, bindData, onContinue, onAbort, isTrade, isBiometrics, titleText, contentText } = props;
  const style = useStyle(styles);
  const factors = bindData.bindData;
  const [chosen, setChosen] = useState(factors[0]?.key);
  const tell = (action: string) => {
    const place = isTrade ? 'trade' : isBiometrics ? 'biometrics' : 'account';
    report('second_factor_guide', { action, place, factor: chosen });
  };
  return (
    <View style={style.view}>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {titleText}
      </Text>
      <Text style={style.text}>{contentText}</Text>
      <Radio
        items={factors}
        defaultKey={chosen ?? ''}
        onChange={(key) => setChosen(factors.find((factor) => factor.key === key)?.key)}
        textStyle={style.factor}
      />
      <View style={style.buttons}>
        <VButton
          text={str('trade_cancel')}
          onPress={() => {
            tell('cancel');
            onAbort?.();
          }}
          style={style.button}
        />
        <VButton
          type={VButtonType.primary}
          text={str('factor_auth_add')}
          disabled={!chosen}
          onPress={() => {
            tell('continue');
            onContinue?.();
            if (chosen) openFactorBinding(chosen);
          }}
          style={style.button}
        />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  view: { gap: 16 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  factor: { color: t.accent },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
}));
