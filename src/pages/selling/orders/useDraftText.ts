import { useEffect, useState } from 'react';
import { draftFileName, drafts } from '@/core/drafts';
import { watchSession } from '@/core/server/session';

interface TextDraft {
  text: string;
  first: string;
}
/**
 * A typed text that is still there after a reload, or when the phone has ended the app. It is given up when the user
 * leaves its page. "about": what it is for; without it nothing is kept. "first": the text to begin with; a draft that
 * began with another one is outdated.
 */
export function useDraftText(about: string | undefined, first = ''): readonly [string, (text: string) => void] {
  const [text, setText] = useState(first);
  const [file] = useState(() => (about === undefined ? undefined : draftFileName('TOVI_APP_ORDER_MEMO', about)));
  useEffect(() => {
    if (!file) return undefined;
    const isSessionOver = watchSession();
    let isHere = true;
    const restore = async () => {
      const draft = await drafts.read<TextDraft>(file);
      if (isHere && draft?.first === first) setText((current) => (current === first ? draft.text : current));
    };
    void restore();
    return () => {
      isHere = false;
      if (!isSessionOver()) drafts.drop(file);
    };
  }, [file, first]);
  const type = (next: string) => {
    setText(next);
    if (file) drafts.write(file, { text: next, first } satisfies TextDraft);
  };
  return [text, type];
}
