import { confirm } from '@/components/dialogs';
import { useAppNavigation } from '@/core/navigation';
import { Modal } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import type { Doc, DocumentFilter } from '../description';
import { type DocumentSource, SourceChoice } from '../list/SourceChoice';

interface Props<R extends Doc, F extends DocumentFilter> {
  source: DocumentSource<R, F>;
  /** What is set on the list at first. */
  filter: F;
  /** Number of the document that the open one is made from already. */
  selected?: string;
  hasGoods: boolean;
  texts: { broken: TextKey; link: TextKey; unlink: TextKey };
  /** Gives what is taken from the document; undefined: nothing, and the user knows why, or has turned back. */
  check(chosen: R): R | undefined | Promise<R | undefined>;
  /** Called only if the choice has changed; undefined: the open document isn't made from another one any more. */
  onComplete(chosen: R | undefined): void;
}
/** The document that an open one is made from: its goods take the place of those that are there. */
export function SourcePage<R extends Doc, F extends DocumentFilter>({
  source,
  filter,
  selected,
  hasGoods,
  texts,
  check,
  onComplete,
}: Props<R, F>) {
  const { goBack } = useAppNavigation();
  const complete = async (chosen: R | undefined) => {
    if (chosen && !chosen.id) return Modal.alert(t('alert'), t(texts.broken));
    const checked = chosen && (await check(chosen));
    if (chosen && !checked) return;
    if (hasGoods && !(await confirm([t(checked ? texts.link : texts.unlink)]))) return;
    onComplete(checked);
    goBack();
  };
  return <SourceChoice source={source} filter={filter} chosen={selected} onConfirm={complete} onUnchanged={goBack} />;
}
