/** Whether the system's share sheet took them. */
async function shared(files: File[]): Promise<boolean> {
  if (!navigator.canShare?.({ files })) return false;
  try {
    await navigator.share({ files });
    return true;
  } catch (error) {
    const why = error instanceof DOMException && error.name;
    // Turned back by the user: that is no failure.
    if (why === 'AbortError') return true;
    // Long pictures take longer than a browser remembers the press.
    if (why === 'NotAllowedError') return false;
    throw error;
  }
}
/** For browsers: to the system's share sheet where there is one, else as downloads. */
export async function handOver(files: File[]): Promise<void> {
  if (await shared(files)) return;
  for (const file of files) {
    const href = URL.createObjectURL(file);
    Object.assign(document.createElement('a'), { href, download: file.name }).click();
    setTimeout(() => URL.revokeObjectURL(href), 60_000);
    await new Promise((done) => setTimeout(done, 150)); // browsers drop what exceeds ten a second
  }
}
