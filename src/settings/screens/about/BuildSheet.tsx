import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { appSheet } from '@/component/sheet/appSheet';
import { Constants } from '@/platform/build/constants';
import { serverOrigin } from '@/platform/build/serverOrigin';

export default function BuildSheet() {
  const st = useStr();
  const style = useStyle(styles);
  const { version, commitId, os } = Constants;
  const details = [
    [st('about_build_number'), commitId ? `${version} (${commitId.slice(0, 8)})` : version],
    [st('about_build_platform'), os],
    [st('about_build_server'), serverOrigin()],
  ];
  return (
    <View style={style.sheet}>
      <Text style={style.title} role="heading">
        {st('about_build_details')}
      </Text>
      {details.map(([name, value]) => (
        <View key={name} style={style.row}>
          <Text style={style.name}>{name}</Text>
          <Text style={style.value} numberOfLines={1} selectable>
            {value}
          </Text>
        </View>
      ))}
      <View style={style.space} />
      <PrimaryButton title={st('common_close')} onPress={() => appSheet.dismiss()} />
    </View>
  );
}

const styles = createStyles((t) => ({
  sheet: { flex: 1, paddingHorizontal: 16, paddingBottom: 24 },
  title: { fontSize: 20, fontWeight: '600', color: t.accent, marginBottom: 12 },
  row: { height: 36, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  name: { fontSize: 14, color: t.secondary },
  value: { flexShrink: 1, fontSize: 14, color: t.accent },
  space: { flex: 1 },
}));
