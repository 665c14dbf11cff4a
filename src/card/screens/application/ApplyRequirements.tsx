/*
 * Renders a Checklist that the caller has already obtained, and loads nothing itself. The
 * introduction pages pass the same object to canStartApplication for their order button, so the
 * list and the button follow the same state. Depending on that state, the result is a notice,
 * nothing, or a box with rows.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { BuyPrerequisitesCheckItem } from '@/component/row/BuyPrerequisitesCheckItem';
import { canStartApplication, type Checklist } from './useCardApplyChecklist';
import { WarningBox } from './WarningBox';

/** Requirements for ordering a card, with links to the pages for those that are not met yet. Hidden once all are met. */
export const ApplyRequirements = ({ checklist }: { checklist: Checklist }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `items` is undefined as long as there is nothing to list, which is separate from `hasFailed`.
  const { items, isClosed, hasFailed, retry } = checklist;
  // Checked first, so that the notice replaces the whole list: meeting requirements wouldn't help
  // while ordering is closed.
  if (isClosed)
    return <WarningBox title={st('card_apply_closed_title')}>{st('card_apply_closed')}</WarningBox>;
  if (canStartApplication(checklist)) return null;
  // Placeholders show only while there are neither items nor a failure. The retry row doesn't
  // exclude the items, so both appear if a failure leaves some. A passed item loses its action and
  // thus its link.
  return (
    <View style={style.box}>
      <Text role="heading" style={style.title}>
        {st('card_apply_needs')}
      </Text>
      {hasFailed && (
        <TouchableOpacity onPress={retry} style={style.retry}>
          <Text style={style.text}>{st('card_apply_failed')}</Text>
          <Text style={style.link}>{st('common_try_again')}</Text>
        </TouchableOpacity>
      )}
      {!items && !hasFailed && <SkeletonRows count={4} rowHeight={48} hasIcons={false} isInset />}
      {items?.map(({ key, title, pass, passDesc, noPassDesc, action }) => (
        <BuyPrerequisitesCheckItem
          key={key}
          title={title}
          desc={pass ? passDesc : noPassDesc}
          action={pass ? undefined : action}
        />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: { paddingHorizontal: 16, paddingVertical: 12, borderRadius: corner.card, backgroundColor: t.bgSub },
  title: { paddingVertical: 4, ...font.body, fontWeight: '600', color: t.accent },
  retry: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
  link: { flexShrink: 0, ...font.body, color: t.link },
}));
