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
  /** Factors that the user can add, and their purpose. */
  bindData: { scene: BindAccountTutorialScene; bindData: { name: string; key: SafeVerifyType }[] };
  /** Not used: the pages open through the global navigation. */
  navigation?: SignNavigation;
  /** Called when the user opens the page to add a factor. */
  onContinue?: () => void;
  onAbort?: () => void;
  /** Opened from a trading page. Only for analytics, like `isBiometrics`. */
  isTrade?: boolean;
  /** Opened before binding biometrics. */
  isBiometrics?: boolean;
  titleText: string;
  contentText: string;
}

/** Where the view was opened, for analytics. */
const placeOf = ({ isTrade, isBiometrics }: Props) => {
  if (isTrade) return 'trade';
  return isBiometrics ? 'biometrics' : 'account';
};

/** Lets users with a single factor choose a second one, and opens the page to add it. */
export const FactorAuthView = (props: Props) => {
  const { str, bindData, onContinue, onAbort, titleText, contentText } = props;
  const style = useStyle(styles);
  const factors = bindData.bindData;
  const [selectedKey, setSelectedKey] = useState(factors[0]?.key);
  const reportAction = (action: string) => {
    report('second_factor_guide', { action, place: placeOf(props), factor: selectedKey });
  };
  return (
    <View style={style.view}>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {titleText}
      </Text>
      <Text style={style.text}>{contentText}</Text>
      <Radio
        items={factors}
        defaultKey={selectedKey ?? ''}
        onChange={(key) => setSelectedKey(factors.find((factor) => factor.key === key)?.key)}
        textStyle={style.factor}
      />
      <View style={style.buttons}>
        <VButton
          text={str('trade_cancel')}
          onPress={() => {
            reportAction('cancel');
            onAbort?.();
          }}
          style={style.button}
        />
        <VButton
          type={VButtonType.primary}
          text={str('factor_auth_add')}
          disabled={!selectedKey}
          onPress={() => {
            reportAction('continue');
            onContinue?.();
            if (selectedKey) openFactorBinding(selectedKey);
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
