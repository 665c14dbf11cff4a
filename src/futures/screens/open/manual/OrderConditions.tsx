import { memo } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { TipButton } from '@/component/form/TipButton';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { PostOnlyCheckBox } from '@/order/views/PostOnlyCheckBox';
import { openTriggerUrl } from './openTriggerUrl';
import { type ChangeEntry, type OrderEntry, withoutAmount } from './orderEntry';

interface Props extends Pick<OrderEntry, 'kind' | 'isThenLimit' | 'isPostOnly' | 'isClosing' | 'hasExits'> {
  /** Hedge mode: the form has tabs for opening and closing instead of the checkbox "Reduce only". */
  isHedge: boolean;
  change: ChangeEntry;
}

/** Checkboxes of the order form. Memoized: typing amounts and prices doesn't render them. */
export const OrderConditions = memo((props: Props) => {
  const { kind, isThenLimit, isPostOnly, isClosing, hasExits, isHedge, change } = props;
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  return (
    <View style={style.boxes}>
      {kind === 'trigger' && (
        <>
          <TouchableOpacity role="link" hitSlop={8} onPress={() => openTriggerUrl(locale)}>
            <Text style={style.link}>{st('trigger_help')}</Text>
          </TouchableOpacity>
          <CheckBox
            label={st('futures_after_trigger')}
            // The trigger places a limit order instead of a market order.
            checked={isThenLimit}
            onPress={(isOn) => change({ isThenLimit: isOn })}
          />
        </>
      )}
      {kind === 'limit' && (
        <PostOnlyCheckBox checked={isPostOnly} onChange={(isOn) => change({ isPostOnly: isOn })} />
      )}
      {!isHedge && (
        <View style={style.condition}>
          <CheckBox
            label={st('trade_reduce_only')}
            checked={isClosing}
            // The amount gets another meaning, so it is cleared.
            onPress={(isOn) => change({ isClosing: isOn, ...withoutAmount })}
          />
          <TipButton about={st('trade_reduce_only')} tip={st('trade_reduce_only_about')} />
        </View>
      )}
      {!isClosing && (
        <CheckBox
          label={st('futures_with_exits')}
          checked={hasExits}
          onPress={(isOn) => {
            SetAppPreferences('tpslSwitch', isOn);
            // Without a value of its own, the form follows the preference.
            change({ hasExits: undefined });
          }}
        />
      )}
    </View>
  );
});

const styles = createStyles((t) => ({
  boxes: { gap: 8 },
  link: { ...font.label, color: t.secondary, textDecorationLine: 'underline' },
  condition: { height: 20, flexDirection: 'row', alignItems: 'center' },
}));
