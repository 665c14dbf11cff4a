import { useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { VButtonType } from '@/component/button/VButton';

interface Notice {
  title: string;
  text: string;
  /** What the way on says; "OK" when left out. */
  ok?: string;
  /** It can be left without going on. */
  hasCancel?: boolean;
}

const NoticeSheet = ({
  title,
  text,
  ok,
  hasCancel,
  ...on
}: Notice & { onOk: () => void; onCancel: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={title}
      actions={[
        ...(hasCancel
          ? [{ text: st('button_cancel'), type: VButtonType.default, onPress: on.onCancel }]
          : []),
        { text: ok ?? st('button_ok'), onPress: on.onOk },
      ]}
    >
      {text}
    </SheetFrame>
  );
};

/** Tells something, and answers once the user goes on. */
export const askNotice = (notice: Notice) =>
  ask<true>(inSheet([300]), ({ answer, leave }) => (
    <NoticeSheet {...notice} onOk={answer(true)} onCancel={leave} />
  ));
