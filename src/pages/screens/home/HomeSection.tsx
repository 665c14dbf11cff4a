import { type ReactElement, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { Boundary } from '@/component/view/Boundary';

const FailedSection = ({ onRetry }: { onRetry: () => void }) => (
  <VButton text={useStr()('list_load_failed')} onPress={onRetry} style={{ marginHorizontal: 16 }} />
);

interface Props {
  /** Makes the content anew for each try. */
  create: () => ReactElement;
}

/** A part of the page that is loaded by itself, and fails alone. */
export const HomeSection = ({ create }: Props) => {
  const [content, setContent] = useState(create);
  return (
    <Boundary name="home" Problem={FailedSection} onRetry={() => setContent(create())}>
      {content}
    </Boundary>
  );
};
