/*
 * Renders one labelled value of a transaction, with optional buttons beside it. The row keeps no
 * state and decides nothing about the transaction: the caller controls which buttons appear by
 * setting or omitting the optional fields of the row, and tells it whether it is the last one,
 * which gets no divider.
 */
import Copy from 'lucide-react-native/icons/copy';
import ExternalLink from 'lucide-react-native/icons/external-link';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';

export interface DetailRow {
  /**
   * Also names the value in the accessibility label of the copy button. The detail page uses it as
   * the React key, so it has to be unique within a list.
   */
  title: string;
  /**
   * Only displayed, never copied, so it may be a shortened value or a placeholder such as "--".
   */
  content: string;
  /** Text for the copy button; without it, there is no button. */
  copyableText?: string;
  /** Opens the block explorer. */
  onLink?: () => void;
}

/** A detail of a transaction, with buttons to copy it or open it in the block explorer. */
export const HistoryDetailRow = ({ row, isLast }: { row: DetailRow; isLast: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { title, content, copyableText, onLink } = row;
  return (
    <View style={[style.row, !isLast && style.divided]}>
      <View style={style.words}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.content}>{content}</Text>
      </View>
      {copyableText !== undefined && (
        <TouchableOpacity
          aria-label={st('onchain_copy', { name: title })}
          onPress={() => copyText(copyableText)}
          style={style.button}
        >
          <Copy size={16} color={secondary} />
        </TouchableOpacity>
      )}
      {onLink && (
        <TouchableOpacity aria-label={st('onchain_see_on_chain')} onPress={onLink} style={style.button}>
          <ExternalLink size={16} color={secondary} />
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * The negative margins let a button of 44 add only 36 to the height of its row while the touch
 * area keeps its full size.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 12 },
  divided: { borderBottomWidth: 1, borderColor: t.divider },
  words: { flex: 1, gap: 4 },
  title: { ...font.label, color: t.secondary },
  content: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  button: { width: 44, height: 44, marginVertical: -4, alignItems: 'center', justifyContent: 'center' },
}));
