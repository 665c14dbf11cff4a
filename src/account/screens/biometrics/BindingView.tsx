import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import type { BiometricType } from '../../verification/vocabulary/BiometricType';
import { KeyPicture } from './KeyPicture';

interface Props {
  type: BiometricType;
  /** Of the switch. */
  label: string;
  isOn: boolean;
  isBusy: boolean;
  onChange: (isOn: boolean) => void;
  title: string;
  text: string;
}

/** The switch by which this phone confirms for the account, and what that means. */
export const BindingView = ({ type, label, isOn, isBusy, onChange, title, text }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
      <View aria-hidden style={style.picture}>
        <KeyPicture type={type} size={56} color={accent} />
      </View>
      <View style={style.row}>
        <Text style={style.label}>{label}</Text>
        {isBusy && <ActivityIndicator size="small" color={accent} />}
        <VelkorSwitch aria-label={label} value={isOn} disabled={isBusy} onValueChange={onChange} />
      </View>
      <View style={style.texts}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        <Text style={style.text}>{text}</Text>
      </View>
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 32, gap: 24 },
  picture: {
    alignSelf: 'center',
    width: 128,
    height: 128,
    borderRadius: 64,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  label: { flex: 1, fontSize: 16, lineHeight: 22, color: t.accent },
  texts: { gap: 8 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
