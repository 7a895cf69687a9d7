/**
 * Lets the user choose one file; gives nothing when they cancel. `capture` opens the camera instead, on the
 * side that it names, where the browser has one.
 */
export function chooseFile(accept = '', capture?: 'user' | 'environment'): Promise<File | undefined> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.hidden = true;
  if (capture) input.capture = capture;
  document.body.append(input);
  return new Promise<File | undefined>((resolve) => {
    input.onchange = () => resolve(input.files?.[0]);
    input.oncancel = () => resolve(undefined);
    input.click();
  }).finally(() => input.remove());
}
