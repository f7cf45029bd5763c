// The texts that show before a feature is opened: each table registers itself when it is read.
import '@/core/texts/commonTexts';
import '@/kit/texts';
import '@/components/texts';
import '@/printing/texts';
import '@/pages/start/home/texts';
import '@/pages/start/messages/texts';
import '@/pages/start/settings/texts';
import '@/pages/start/sign-in/texts';
