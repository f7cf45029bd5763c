// The texts that show before a feature is opened: each table registers itself when it is read.
import '@/core/texts/commonTexts';
import '@/kit/texts';
import '@/components/texts';
import '@/printing/texts';
import '@/pages/home/texts';
import '@/pages/messages/texts';
import '@/pages/settings/texts';
import '@/pages/sign-in/texts';
