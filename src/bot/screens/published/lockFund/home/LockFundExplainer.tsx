/*
 * Shows two titled paragraphs of translated text in a sheet, with one button to close it. It takes
 * no props and loads no data. HomeLockFund imports the module lazily and hands it to
 * `openLazySheet`, so keep the component as the default export. The button calls `dismissAll`,
 * which isn't limited to this sheet.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Explains lock-fund grids: long-term grids whose coin balance is part of their result. */
export default function LockFundExplainer() {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetFrame
      title={st('home_eb_activity_detail')}
      actions={[{ text: st('got_it_title'), onPress: () => appSheet.dismissAll() }]}
    >
      <Text style={style.title}>{st('home_eb_activity_title_1')}</Text>
      <Text style={style.text}>{st('home_eb_activity_content_1')}</Text>
      <Text style={style.title}>{st('home_eb_activity_title_2')}</Text>
      <Text style={style.text}>{st('home_eb_activity_content_2')}</Text>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { marginTop: 12, marginBottom: 16, ...font.body, color: t.accentSub },
}));
