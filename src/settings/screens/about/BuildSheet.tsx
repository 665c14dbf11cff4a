/*
 * Lists the build number, platform and server in a sheet, as text that can be selected for
 * copying. The values are read when the sheet renders, and the button closes it through
 * `appSheet`.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Constants } from '@/platform/build/constants';
import { serverOrigin } from '@/platform/build/serverOrigin';

export default function BuildSheet() {
  const st = useStr();
  const style = useStyle(styles);
  const { version, commitId, os } = Constants;
  // The commit is cut to 8 characters: version '1.2.0' with 'a1b2c3d4e5f6' gives '1.2.0
  // (a1b2c3d4)'. Without a commit, the version stands alone.
  const details = [
    [st('about_build_number'), commitId ? `${version} (${commitId.slice(0, 8)})` : version],
    [st('about_build_platform'), os],
    [st('about_build_server'), serverOrigin()],
  ];
  // The translated names serve as keys, so they must differ from each other.
  return (
    <SheetFrame
      title={st('about_build_details')}
      actions={[{ text: st('common_close'), onPress: () => appSheet.dismiss() }]}
    >
      {details.map(([name, value]) => (
        <View key={name} style={style.row}>
          <Text style={style.name}>{name}</Text>
          <Text style={style.value} numberOfLines={1} selectable>
            {value}
          </Text>
        </View>
      ))}
    </SheetFrame>
  );
}

/**
 * `flexShrink` lets a long value be cut to its single line instead of pushing the name aside.
 */
const styles = createStyles((t) => ({
  row: { height: 36, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  name: { fontSize: 14, color: t.secondary },
  value: { flexShrink: 1, fontSize: 14, color: t.accent },
}));
