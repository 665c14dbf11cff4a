import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MainButton } from '@/component/button/MainButton';
import { appSheet } from '@/component/sheet/appSheet';

/** Says why a pair can't be traded now. */
export default function MaintainSheet({ text }: { text: string }) {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[style.sheet, { paddingBottom: bottom + 16 }]}>
      <Text style={style.title} role="heading">
        {st('symbol_maintain_title')}
      </Text>
      <Text style={style.text}>{text}</Text>
      <MainButton title={st('got_it_title')} onPress={() => appSheet.dismissAll()} />
    </View>
  );
}

const styles = createStyles((t) => ({
  sheet: { flex: 1, paddingHorizontal: 16, paddingTop: 8 },
  title: { fontSize: 20, fontWeight: '600', color: t.accent },
  text: { flex: 1, ...font.large, color: t.secondary, marginTop: 12 },
}));
