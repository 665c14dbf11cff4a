/*
 * Lists invitation codes in a sheet, where a press on a row copies its code. The codes, the
 * loading state and the retry function come from one hook, and the sheet itself holds no state.
 * Copying leaves the sheet open, as `onDone` is passed to the frame alone.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { TagView } from '@/component/text/TagView';
import { copyText } from '@/component/toast/copyText';
import { useShareCodeList } from '@/rewards/referrals/rebates';

/** The user's invitation codes, to copy one of them. */
export default function ShareCodeSheet({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { shareCodeList: codes, refreshing, errorMsg, updateList } = useShareCodeList();
  // Loading and errors appear only while there are no codes at all, so a list that is already
  // there stays visible during a refresh. An empty array counts as loaded and gives no rows.
  // `isDefault` is a number: the comparison with 1 yields a boolean, whereas a bare 0 before `&&`
  // would be rendered outside a text element, which React Native rejects.
  return (
    <SheetFrame title={st('share_settings_codes')} onClose={onDone}>
      {!codes && <PageLoadingOrError isLoading={refreshing} error={errorMsg} onRetry={updateList} />}
      {codes?.map(({ share_code: code, remark, default: isDefault }) => (
        <TouchableOpacity key={code} onPress={() => copyText(code)} style={style.row}>
          <View style={style.texts}>
            <Text style={style.code}>{code}</Text>
            {remark !== '' && <Text style={style.text}>{remark}</Text>}
          </View>
          {isDefault === 1 && <TagView>{st('share_settings_code_default')}</TagView>}
          <Copy size={20} color={accent} />
        </TouchableOpacity>
      ))}
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  code: { ...font.large, fontWeight: '600', color: t.accent },
}));
