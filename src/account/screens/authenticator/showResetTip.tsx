import { $st } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Explanations of the authenticator reset. */
export enum ResetTipIndex {
  /** When no reset is needed. */
  resetTip,
  /** How to answer the questions that prove the user's identity. */
  resetQuestion,
}

const tips = {
  [ResetTipIndex.resetTip]: { title: 'authenticator_tip_title', text: 'authenticator_tip_text' },
  [ResetTipIndex.resetQuestion]: {
    title: 'authenticator_questions_title',
    text: 'authenticator_questions_text',
  },
} as const;

export const showResetTip = (index: ResetTipIndex) => {
  const { title, text } = tips[index];
  appSheet.push({
    content: (
      <SheetContentWrap
        title={$st(title)}
        content={$st(text)}
        confirmButton={$st('got_it_title')}
        onConfirm={appSheet.dismissAll}
      />
    ),
  });
};
