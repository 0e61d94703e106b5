import { VelmoraDialog } from "@/widgets/velmora_dialog";

/** A picture that is dropped or pasted may be another one than its owner thinks. */
export async function askToSend(files: readonly File[]): Promise<boolean> {
  const shown = files.map((file) => ({ name: file.name, url: URL.createObjectURL(file) }));
  const contentWidget = (
    <div className="flex justify-center-safe gap-8 scrolls-x">
      {shown.map(({ name, url }) => (
        <img key={url} src={url} alt={name} className="max-h-200 max-w-full rounded-6 object-contain" />
      ))}
    </div>
  );
  const isMeant = await VelmoraDialog.showAlert({
    title: "发送图片？",
    contentWidget,
    okText: "发送",
    cancelText: "取消",
  });
  for (const { url } of shown) URL.revokeObjectURL(url);
  return isMeant === true;
}
