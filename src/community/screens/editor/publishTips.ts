import type { PlainMessageId, Translate } from '@/base/texts/translate';

const textIds = (
  highlightText: PlainMessageId,
  normalText: PlainMessageId,
  placeholderText: PlainMessageId,
) => ({
  highlightText,
  normalText,
  placeholderText,
});

/** Texts by the leader's action on the bot: the `action` of a feed entry, in lower case. */
const texts = {
  create: textIds(
    'copy_post_publish_tips_success_create',
    'copy_post_publish_tips_success_sub_create',
    'copy_post_publish_tips_placeholder_create',
  ),
  open: textIds(
    'copy_post_publish_tips_success_open',
    'copy_post_publish_tips_success_sub_open',
    'copy_post_publish_tips_placeholder_open',
  ),
  close: textIds(
    'copy_post_publish_tips_success_close',
    'copy_post_publish_tips_success_sub_close',
    'copy_post_publish_tips_placeholder_close',
  ),
  invest_in: textIds(
    'copy_post_publish_tips_success_invest_in',
    'copy_post_publish_tips_success_sub_invest_in',
    'copy_post_publish_tips_placeholder_invest_in',
  ),
};
const isKnown = (action: string): action is keyof typeof texts => Object.hasOwn(texts, action);

/**
 * Texts for the post editor, which opens after a leader (a user whose bot others copy) has published, started or closed the bot, or
 * added money to it. They confirm this action and suggest what to tell the copying users. Undefined if the post isn't about such an
 * action.
 */
export const getActionPublishTips = (action: string | undefined, st: Translate) => {
  const name = action?.toLowerCase() ?? '';
  if (!isKnown(name)) return undefined;
  const { highlightText, normalText, placeholderText } = texts[name];
  return {
    highlightText: st(highlightText),
    normalText: st(normalText),
    placeholderText: st(placeholderText),
  };
};
