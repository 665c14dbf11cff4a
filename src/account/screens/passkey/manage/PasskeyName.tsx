import { Text, View } from 'react-native';
import { type Translate, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { Constants } from '@/platform/build/constants';
import type { PasskeyCredential } from './PasskeyCredential';

/** Describes on which devices a passkey can be used. Device keys (`is_biometric`) only work on the device that created them. */
export const getDisplayTag = (
  { is_biometric, device_id }: Pick<PasskeyCredential, 'is_biometric' | 'device_id'>,
  translate: Translate,
): string => {
  if (!is_biometric) return translate('passkey_type_cross_device');
  return translate(
    device_id === Constants.deviceId ? 'passkey_type_device_related' : 'passkey_type_specific_device',
  );
};

/** Name of a passkey, and where it can be used. In a sheet, the name is also the sheet's title for screen readers. */
export const PasskeyName = ({ entry }: { entry: PasskeyCredential }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      <Text id={useDialogTitleId()} numberOfLines={1} style={style.name}>
        {entry.name || st('passkey_unnamed')}
      </Text>
      <Text numberOfLines={1} style={style.tag}>
        {getDisplayTag(entry, st)}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  tag: {
    flexShrink: 0,
    paddingHorizontal: 6,
    borderRadius: corner.tag,
    ...font.tag,
    color: t.secondary,
    backgroundColor: t.fill,
  },
}));
