import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Styles that outlined fields share. `tag…` styles belong to the small buttons at the end of a field. */
export const useTextInputStyle = () => useStyle(styles);

const styles = createStyles((t) => ({
  container: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.outline,
  },
  numberStyle: { flex: 1, borderWidth: 0 },
  textInput: {
    flex: 1,
    // The height of the container without its borders.
    minHeight: 46,
    borderRadius: corner.control,
    paddingHorizontal: 12,
    fontSize: 16,
    color: t.accent,
  },
  labelContainer: { position: 'absolute', top: -8, start: 8, maxWidth: '90%' },
  label: {
    paddingHorizontal: 4,
    ...font.tag,
    color: t.secondary,
    backgroundColor: t.card,
  },
  tagContainer: { flexDirection: 'row', alignItems: 'center', gap: 4, marginStart: 4, marginEnd: 8 },
  tagView: {
    height: 24,
    paddingHorizontal: 8,
    borderRadius: corner.tag,
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  tagText: { fontSize: 12, fontWeight: '600', color: t.accent },
}));
